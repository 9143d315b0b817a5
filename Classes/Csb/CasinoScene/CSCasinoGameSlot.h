#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class Text;
}

// The slot machine's page in the casino's list of games. It shows the player's tickets, and has a button that buys a
// number of games for tickets.
class CSCasinoGameSlot : public BaseCsb {
public:
    CSCasinoGameSlot() : BaseCsb("casino_game_list.csb") {}
    bool init() override;
    // `hasPaid` is false if the player has too few tickets, or if the casino has closed.
    std::function<void(bool hasPaid)> onTapPlay;

private:
    void play();  // pays the shown price in tickets, and opens the slot machine

    engine::Text* _price = nullptr;
};
