#pragma once
#include "engine/base/Ref.h"
#include <string>

// Gifts that make up for a fault of the game. The master data has the gifts for all players, and the server has the
// gifts for a single player. Each gift is put into the player's gift box once.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation();  // gives the player the gifts for all players
    // Does nothing if the compensation with this `id` was given before. `itemNumber` is the server's number for the
    // goods: see Goods::number. Returns false if the gift has to wait for a newer version of the app, which knows the
    // goods.
    bool addItem(int id, int itemNumber, int amount, const std::string& message);
};
