#include "Csb/Common/Party/CSPopupCharaReward.h"
#include "Csb/Common/Party/CSCharaRewardText.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/ui/ListView.h"

using namespace engine;

bool CSPopupCharaReward::init() {
    BasePopup::init();
    auto* list = need<ListView>(getCsb(), "Goal_popup_BG/ListView");
    const int currentLevel = game()->getPlayerCharaInfo(_chara).trip_level;
    for (const TripRewardEntity& reward : sugoroku()->getCharaRewardList(_chara)) {
        auto* row = make<CSCharaRewardText>(reward);
        row->setEarned(currentLevel >= reward.level);
        list->append(row);
    }
    return true;
}

void CSPopupCharaReward::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
