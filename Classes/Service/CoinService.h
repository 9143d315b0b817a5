#pragma once
#include "engine/base/Ref.h"

// The player's two kinds of coins.
class CoinService : public engine::Ref {
public:
    void clearCoinCountCache() {}
};
