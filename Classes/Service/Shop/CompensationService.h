#pragma once
#include "engine/base/Ref.h"
#include <string>

// Gifts that make up for something that went wrong. They reach all players through the master data, or one player
// through the server, and end up in the gift box, once each.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation();  // those of the master data
    // `id` is that of a PlayerCompensationEntity, `itemNumber` the server's. False when this app does not have the
    // goods: the gift then waits for a newer one.
    bool addItem(int id, int itemNumber, int amount, const std::string& message);
};
