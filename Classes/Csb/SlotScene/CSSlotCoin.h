#pragma once
#include "Module/UI/BaseCsb.h"

// A coin that falls to a position, in one of four tones of gold. It is hidden until its animation "show" is played. The
// slot machine does not use it at present.
class CSSlotCoin : public BaseCsb {
public:
    explicit CSSlotCoin(engine::Vec2 position) : BaseCsb("slot_coin.csb") { setPosition(position); }
    bool init() override;
};
