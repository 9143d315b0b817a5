#pragma once
#include "Module/UI/SimpleCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// Coins rain over the slot machine after a win. They land anywhere in a
// rectangle of one of its nodes.
class CoinEffect : public engine::Node {
public:
    engine::Node* areaWrapper = nullptr;
    engine::Vec2 basePos;
    engine::Size areaSize;

    void initCoins(int count);  // once their place is set
    void playEffect(PicType picture);
    void stopEffect();

private:
    SimpleCsb* makeCoin(std::size_t index) const;
};
