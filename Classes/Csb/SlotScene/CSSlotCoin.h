#pragma once
#include "Module/UI/BaseCsb.h"

// A coin that falls, in one of four tones of gold. Hidden until its animation "show". No screen uses it at present.
class CSSlotCoin : public BaseCsb {
public:
    explicit CSSlotCoin(engine::Vec2 position);
    bool init() override;
};
