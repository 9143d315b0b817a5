#pragma once
#include "Module/UI/SimpleCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// The coins that rain over the slot machine after a win.
class CoinEffect : public engine::Node {
public:
    CoinEffect(engine::Node* area, int coinCount);
    void playEffect(PicType picture);
    void stopEffect();

private:
    static SimpleCsb* makeCoin(std::size_t index, engine::Size area);
};
