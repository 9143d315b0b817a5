#include "Csb/ExchangeScene/CSExchangeMedal.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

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
    need<Text>(getCsb(), "ClearingHouse_BGcoin_4/Text_01Text_01")
        ->setText(PWUtils::StringUtil::commaFormat(casino()->playerCasino.medal_count));
}
