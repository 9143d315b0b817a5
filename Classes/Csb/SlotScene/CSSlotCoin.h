#pragma once
#include "Module/UI/BaseCsb.h"

// One coin that falls to its place, in one of four tones of gold. It is hidden until its animation "show" is played.
// Today's slot machine drops none.
class CSSlotCoin : public BaseCsb {
public:
    explicit CSSlotCoin(engine::Vec2 place) : BaseCsb("slot_coin.csb") { setPosition(place); }
    bool init() override;
};
