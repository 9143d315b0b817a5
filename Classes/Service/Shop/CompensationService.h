#pragma once
#include "engine/base/Ref.h"
#include <string>

// Gifts for something that went wrong. They reach every player through the master data, or one player through the
// server, and end up in the gift box.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation();                                         // each of the master data's once
    void addItem(int itemNumber, int amount, const std::string& message);  // named as on the server
};
