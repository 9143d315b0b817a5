#pragma once
#include "Module/UI/SimpleCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// The coins that rain over the slot machine after a win. They fall at random positions in `area`, one of its nodes.
class CoinEffect : public engine::Node {
public:
    CoinEffect(engine::Node* area, int count);
    void playEffect(PicType picture);  // how many coins fall depends on the picture that has won
    void stopEffect();

private:
    static SimpleCsb* makeCoin(std::size_t index, engine::Size area);
};
