#pragma once
#include "engine/base/Ref.h"

// What events still owe the player.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation() {}
};
