#include "Csb/ExchangeScene/CSExchangeMedal.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"
#include "Service/Casino/CasinoService.h"

using namespace engine;

bool CSExchangeMedal::init() {
    BaseCsb::init();
    updateMedalCount();
    return true;
}

void CSExchangeMedal::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::updateExchangeItem, [this] { updateMedalCount(); });
    listen(GameEvent::updateYen, [this] { updateMedalCount(); });  // some may come out of the gift box
}

void CSExchangeMedal::updateMedalCount() {
    constexpr float room = 260;  // beside the medal
    showAmount(need<Text>(getCsb(), "ClearingHouse_BGcoin_4/Text_01Text_01"), casino()->playerCasino.medal_count, room);
}
