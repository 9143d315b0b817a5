#pragma once
#include "engine/base/Ref.h"

// Draws, their chances and their bonuses.
class GachaService : public engine::Ref {
public:
    void earnCoinBonusIfPossible(int) {}
};
