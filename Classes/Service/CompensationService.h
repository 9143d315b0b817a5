#pragma once
#include "engine/base/Ref.h"
#include <string>

// Gifts for something that went wrong. They reach every player through the master data, or one player through the
// server, and end up in the gift box.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation();  // each of the master data's once
    // The item is named as on the server. The gift box is the caller's to save.
    void addItem(int itemNumber, int amount, const std::string& message);
};
