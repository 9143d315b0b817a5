#pragma once
#include "Module/UI/SimpleCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// The coins that rain over the slot machine after a win. They fall at random positions in the node `area`.
class CoinEffect : public engine::Node {
public:
    CoinEffect(engine::Node* area, int coinCount);  // puts this many hidden coins into `area`
    void playEffect(PicType picture);               // lets coins rain; how many depends on the winning picture
    void stopEffect();                              // hides all coins at once

private:
    static SimpleCsb* makeCoin(std::size_t index, engine::Size area);  // makes a coin at a random position
};
