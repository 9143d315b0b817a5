#pragma once
#include "engine/base/Ref.h"
#include <string>

// Gifts that make up for something that went wrong. They reach all players through the master data, or one player
// through the server, and end up in the gift box.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation();  // grants each compensation of the master data once
    void addItem(int itemNumber, int amount, const std::string& message);  // `itemNumber` is the server's
};
