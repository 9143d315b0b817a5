#include "Csb/EventScene/CSPopupEventResult.h"
#include "Csb/EventScene/CSEventInfoRankRewardRow.h"
#include "Service/Game/CommonService.h"

using namespace engine;

CSPopupEventResult::CSPopupEventResult(const EventRankRewardEntity& reward)
    : BasePopup("popup_eve_get2.csb"), _rewardRow(make<CSEventInfoRankRewardRow>(reward)) {}

// After an event, shows the player the reward for the final rank (`_rewardRow`), among lights and stars.
bool CSPopupEventResult::init() {
    BasePopup::init();
    need(getCsb(), "Goal_popup_BG/reward")->addChild(_rewardRow);
    if (CommonService::isLowMode()) {  // the player has chosen fewer effects, for a slow phone
        for (const char* effect : {"white", "gacha_light", "node_roulette_ef", "Particle_star"})
            need(getCsb(), effect)->setVisible(false);
    }
    return true;
}

void CSPopupEventResult::addBtnEvent() {
    addButton("//btn_close", [this] { hide(onClosed); });
}
