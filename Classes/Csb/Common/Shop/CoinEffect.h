#pragma once
#include "Module/UI/SimpleCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// The coins that rain over the slot machine after a win. They land at random in the rectangle of one of the machine's
// nodes.
class CoinEffect : public engine::Node {
public:
    engine::Node* areaWrapper = nullptr;
    engine::Vec2 basePos;
    engine::Size areaSize;

    void initCoins(int count);  // call after setting where they land
    void playEffect(PicType picture);
    void stopEffect();

private:
    SimpleCsb* makeCoin(std::size_t index) const;
};
