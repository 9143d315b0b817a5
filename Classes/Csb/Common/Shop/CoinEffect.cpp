#include "Csb/Common/Shop/CoinEffect.h"
#include "Csb/Common/Game/CsbManager.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/Random.h"
#include "engine/base/Frame.h"

using namespace engine;

static const std::string dropTimer = "dropCoinDelay";

SimpleCsb* CoinEffect::makeCoin(std::size_t index, Size area) {
    constexpr const char* layouts[] = {"slot_coin.csb", "slot_coin2.csb", "slot_coin3.csb"};
    auto* coin = make<SimpleCsb>(layouts[index % std::size(layouts)]);
    using PWUtils::MathUtil::getRandomReal;
    coin->setPosition({getRandomReal(0.f, area.width), getRandomReal(0.f, area.height)});
    constexpr int highestZ = 200;
    coin->setZ(highestZ - static_cast<int>(coin->position().y));  // lower coins are in front of higher ones
    return coin;
}

// Creating the coins takes a while, so CsbManager keeps them after the first visit to the casino. Later visits show the
// same coins, whatever `count` is.
CoinEffect::CoinEffect(Node* area, int count) {
    auto& coins = CsbManager::getInstance()->coinList;
    const bool isFirstVisit = coins.empty();
    if (isFirstVisit)
        for (int i = 0; i < count; ++i) coins.push_back(makeCoin(i, area->size()));
    for (auto& coin : coins) {
        coin->removeFromParent();
        area->addChild(coin);
    }
    stopEffect();  // hides all coins
}

static void dropCoin(SimpleCsb* coin) {
    coin->playAnimation("show", /*ended=*/[coin] { coin->setVisible(false); });
}

// Called after each game at the slot machine. After a win, coins rain over it; Skull stands for all other results.
void CoinEffect::playEffect(PicType picture) {
    if (picture == PicType::Skull || picture == PicType::None) return;
    const PictureEntity rain = casino()->getPictureInfo(picture);  // how many coins fall, and within what time
    auto& coins = CsbManager::getInstance()->coinList;
    Random::shuffle(coins);
    const int count = std::min(rain.coin_amount, static_cast<int>(coins.size()));
    for (int i = 0; i < count; ++i) {
        SimpleCsb* coin = coins[i];
        const float delay = PWUtils::MathUtil::getRandomReal(0.f, rain.drop_interval);
        scheduleOnce(coin, dropTimer, delay, [coin] { dropCoin(coin); });
    }
}

void CoinEffect::stopEffect() {
    for (auto& coin : CsbManager::getInstance()->coinList) {
        unschedule(coin, dropTimer);
        coin->stopAnimation();
        coin->setVisible(false);
    }
}
