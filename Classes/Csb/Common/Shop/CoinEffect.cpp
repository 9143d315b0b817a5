#include "Csb/Common/Shop/CoinEffect.h"
#include "Csb/Common/Game/CsbManager.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/Draw.h"
#include "engine/base/Frame.h"

using namespace engine;

static const std::string dropTimer = "dropCoinDelay";

SimpleCsb* CoinEffect::makeCoin(std::size_t index, Size area) {
    constexpr const char* layouts[] = {"slot_coin.csb", "slot_coin2.csb", "slot_coin3.csb"};
    auto* coin = make<SimpleCsb>(layouts[index % std::size(layouts)]);
    using PWUtils::MathUtil::getRandomReal;
    coin->setPosition({getRandomReal(0.f, area.width), getRandomReal(0.f, area.height)});
    coin->setZ(200 - static_cast<int>(coin->position().y));  // lower ones in front
    return coin;
}

CoinEffect::CoinEffect(Node* area, int count) {
    auto& coins = CsbManager::getInstance()->coinList;
    if (coins.empty())
        for (int i = 0; i < count; ++i) coins.push_back(makeCoin(i, area->size()));
    for (auto& coin : coins) {
        coin->removeFromParent();
        area->addChild(coin);
    }
    stopEffect();
}

void CoinEffect::playEffect(PicType picture) {
    if (picture == PicType::Skull || picture == PicType::None) return;
    PictureEntity rain = casino()->getPictureInfo(picture);
    auto& coins = CsbManager::getInstance()->coinList;
    Draw::shuffle(coins);
    for (int i = 0; i < std::min(rain.coin_amount, static_cast<int>(coins.size())); ++i) {
        auto drop = [coin = coins[i].get()] {
            coin->playAnimation("show", false, [coin] { coin->setVisible(false); });
        };
        scheduleOnce(coins[i], dropTimer, PWUtils::MathUtil::getRandomReal(0.f, rain.drop_interval), drop);
    }
}

void CoinEffect::stopEffect() {
    for (auto& coin : CsbManager::getInstance()->coinList) {
        unschedule(coin, dropTimer);
        coin->stopAnimation();
        coin->setVisible(false);
    }
}
