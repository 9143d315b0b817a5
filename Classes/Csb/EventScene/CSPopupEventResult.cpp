#include "Csb/EventScene/CSPopupEventResult.h"
#include "Csb/EventScene/CSEventInfoRankRewardRow.h"
#include "Service/Game/CommonService.h"

using namespace engine;

CSPopupEventResult::CSPopupEventResult(const EventRankRewardEntity& reward)
    : BasePopup("popup_eve_get2.csb"), _rewardRow(make<CSEventInfoRankRewardRow>(reward)) {}

// Opens on the event's page, once the player's final rank is known.
bool CSPopupEventResult::init() {
    BasePopup::init();
    need(getCsb(), "Goal_popup_BG/reward")->addChild(_rewardRow);
    if (CommonService::isLowMode()) {
        for (const char* effect : {"white", "gacha_light", "node_roulette_ef", "Particle_star"})
            need(getCsb(), effect)->setVisible(false);
    }
    return true;
}

void CSPopupEventResult::addBtnEvent() {
    addButton("//btn_close", [this] { hide(onClosed); });
}
