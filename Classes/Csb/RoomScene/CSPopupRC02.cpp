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

// The player gets a reward for sending this uninvited guest away.
void CSPopupRC02::kickOut() {
    constexpr int framesUntilCoinsArrive = 35;
    sounds()->playVoice(rooms()->getKickOutVoice(_subCharaId));
    _frozenCounts.emplace();  // the displayed money must not grow before the coins arrive there
    notify(onKickOut);
    fireAfterFrameCount(framesUntilCoinsArrive, [this] { _frozenCounts.reset(); });
    playFarewell();
}

void CSPopupRC02::showReward(std::int64_t yen) {
    auto* text = addPart<CSPopupRC02Text>(this, need(getGoalPopupBG(), "node_popup_RC_02_text"));
    text->show(yen);
}
