#include "Csb/ExchangeScene/CSExchangeMedal.h"
#include "GameManager.h"
#include "Service/CasinoService.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSExchangeMedal::init() {
    BaseCsb::init();
    updateMedalCount();
    return true;
}

void CSExchangeMedal::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_UPDATE_EXCHANGE_ITEM", [this](void*) { updateMedalCount(); });
}

void CSExchangeMedal::updateMedalCount() {
    need<Text>(getCsb(), "ClearingHouse_BGcoin_4/Text_01Text_01")
        ->setText(std::to_string(GameManager::getInstance()->getCasinoSvc()->playerCasino.medal_count));
}
