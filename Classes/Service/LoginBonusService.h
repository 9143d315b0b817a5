#pragma once
#include "engine/base/Ref.h"

// What a new day brings.
class LoginBonusService : public engine::Ref {
public:
    bool canGetBonus() const { return false; }
};
