#pragma once
#include "Module/UI/SimpleCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// The coins that rain over the slot machine after a win. They land at random in one of the machine's nodes.
class CoinEffect : public engine::Node {
public:
    CoinEffect(engine::Node* area, int coins);
    void playEffect(PicType picture);
    void stopEffect();

private:
    static SimpleCsb* makeCoin(std::size_t index, engine::Size area);
};
