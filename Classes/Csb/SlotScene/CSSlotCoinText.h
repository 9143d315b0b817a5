#pragma once
#include "Module/UI/BaseCsb.h"
#include <cstdint>

// The medals that a game brought, or took. They spring up over the reels and are gone again.
class CSSlotCoinText : public BaseCsb {
public:
    explicit CSSlotCoinText(engine::Node* drawn) : BaseCsb("slot_coin_text.csb", drawn) {}
    void show(std::int64_t medals);
};
