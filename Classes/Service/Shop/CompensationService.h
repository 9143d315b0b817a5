#pragma once
#include "engine/base/Ref.h"
#include <string>

// Gifts that make up for a fault of the game. The master data has the gifts for all players, and the server has the
// gifts for a single player. Each gift is put into the player's gift box once.
class CompensationService : public engine::Ref {
public:
    void checkTotalCompensation();  // gives the player the gifts that all players get, each once
    // Puts a gift into the gift box, unless this compensation was given before. `id` is the compensation's id.
    // `itemNumber` is the server's number for the goods, as in Goods::number. Returns false if this version of the app
    // does not know the goods.
    bool addItem(int id, int itemNumber, int amount, const std::string& message);
};
