#include "Csb/RoomScene/CSPopupRC02.h"
#include "Csb/Common/Board/CSMoney.h"
#include "Csb/Common/Party/SubChara.h"
#include "Csb/RoomScene/CSPopupRC02Text.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"
#include "SoundManager.h"

using namespace engine;

// The popup opens when the player taps a sub character who visits the room.
bool CSPopupRC02::init() {
    CSPopupRC::init();
    setVisitorFigure(make<SubChara>(_subCharaId));
    getMainChara()->setFace(BaseChara::FaceType::Wait);  // the visitor's figure
    addNamePlate()->updateUI(subCharaOf(_subCharaId));
    addPart<CSMoney>(this, need(getGoalPopupBG(), "node_money"));
    return true;
}

// The player sends away a sub character, who would have taken money at the end of the visit, and gets a reward instead.
void CSPopupRC02::kickOut() {
    constexpr int framesUntilCoinsArrive = 35;
    sounds()->playVoice(rooms()->getKickOutVoice(_subCharaId));
    _frozenCounts.emplace();  // until this is reset, the displayed money stays the same
    notify(onKickOut);        // pays the reward, and lets its amount float up to the displayed money
    fireAfterFrameCount(framesUntilCoinsArrive, [this] { _frozenCounts.reset(); });
    playFarewell();
}

void CSPopupRC02::showReward(std::int64_t yen) {
    auto* text = addPart<CSPopupRC02Text>(this, need(getGoalPopupBG(), "node_popup_RC_02_text"));
    text->show(yen);
}
