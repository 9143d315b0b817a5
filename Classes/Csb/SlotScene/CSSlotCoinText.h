#pragma once
#include "Module/UI/BaseCsb.h"
#include <cstdint>

// The medals that a game has won or lost, over the reels for a moment.
class CSSlotCoinText : public BaseCsb {
public:
    explicit CSSlotCoinText(engine::Node* layoutNode) : BaseCsb("slot_coin_text.csb", layoutNode) {}
    void show(std::int64_t medals);  // negative: lost medals
};
