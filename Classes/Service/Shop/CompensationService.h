#pragma once
#include "engine/base/Ref.h"
#include <string>

// Gifts that make up for a fault of the game: for all players, from the master data, or for a single one, from the
// server. Each is put into the gift box once.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation();  // puts new gifts for all players into the gift box
    // Each `id` is given once. `itemNumber`: see Goods::number. false: the gift has to wait for a newer app, which
    // knows the goods.
    bool addItem(int id, int itemNumber, int amount, const std::string& message);
};
