#pragma once
#include "Module/UI/BaseCsb.h"

// A coin that falls to a position, in one of four tones of gold. The coin becomes visible when its animation "show" is
// played. At present no screen uses this class.
class CSSlotCoin : public BaseCsb {
public:
    explicit CSSlotCoin(engine::Vec2 position);
    bool init() override;
};
