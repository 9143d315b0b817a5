#pragma once
#include "engine/base/Ref.h"
#include <string>

// Gifts that make up for a fault of the game. The master data has those for all players, and the server those for a
// single player. Each is put into the player's gift box once.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation();  // puts gifts that all players get into the gift box, each once
    // `id` is that of the compensation, which is given only once. `itemNumber` is the server's number for the goods, as
    // in Goods::number.
    bool addItem(int id, int itemNumber, int amount, const std::string& message);  // false: the app is too old for it
};
