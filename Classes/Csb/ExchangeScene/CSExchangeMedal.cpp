#include "Csb/ExchangeScene/CSExchangeMedal.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"
#include "Service/Casino/CasinoService.h"

using namespace engine;

bool CSExchangeMedal::init() {
    BaseCsb::init();
    updateMedalCount();
    listen(GameEvent::ownedChanged, [this] { updateMedalCount(); });
    return true;
}

void CSExchangeMedal::updateMedalCount() {
    constexpr float maxWidth = 260;  // beside the picture of the medal
    showAmount(need<Text>(getCsb(), "ClearingHouse_BGcoin_4/Text_01Text_01"), casino()->playerCasino.medal_count,
               maxWidth);
}
