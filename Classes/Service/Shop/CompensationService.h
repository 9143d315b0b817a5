#pragma once
#include "engine/base/Ref.h"
#include <string>

// Gifts that make up for a fault of the game. The master data has those for all players, and the server those for a
// single player. Each is put into the player's gift box once.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation();  // gives the player the gifts that all players get, each once
    // Puts a gift into the gift box, unless this compensation was given before. `id` is that of the compensation.
    // `itemNumber` is the server's number for the goods, as in Goods::number. Returns false if this version of the app
    // does not know the goods.
    bool addItem(int id, int itemNumber, int amount, const std::string& message);
};
