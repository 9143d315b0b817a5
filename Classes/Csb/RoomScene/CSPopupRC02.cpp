#include "Csb/RoomScene/CSPopupRC02.h"
#include "Csb/Common/SubChara.h"
#include "DataModel/Rows.h"
#include "SoundManager.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupRC02::init() {
    constexpr Color color{82, 131, 186}, light{201, 218, 235};
    CSPopupRC::init();
    setFigure(make<SubChara>(_subCharaId));
    getMainChara()->setFace(BaseChara::FaceType::Wait);
    setName(rowById<SubCharaEntity>(_subCharaId).value_or(SubCharaEntity()).name, color, light);
    _money = addPart<CSMoney>(this, need(getGoalPopupBG(), "node_money"));
    return true;
}

void CSPopupRC02::kickOut() {
    constexpr int untilCoinsArrive = 35;
    SoundManager::getInstance()->playVoice(
        rowById<SubCharaEntity>(_subCharaId).value_or(SubCharaEntity()).voice_kick_out);
    std::int64_t reward = onKickOut ? onKickOut() : 0;
    auto* gain = addPart<SimpleCsb>(this, need(getGoalPopupBG(), "node_popup_RC_02_text"), "popup_RC_02_text.csb");
    need<Text>(gain->getCsb(), "Text_01")->setText("+ " + PWUtils::StringUtil::commaFormat(reward));
    gain->playAnimation("in");
    fireAfterFrameCount(untilCoinsArrive, [this] {
        _money->updateYen();
        if (onUpdateYen) onUpdateYen();
    });
    leave();
}
