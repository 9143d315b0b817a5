#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class Text;
}

// The slot machine's page in the list of games. Its button buys a number of games for tickets.
class CSCasinoGameSlot : public BaseCsb {
public:
    CSCasinoGameSlot() : BaseCsb("casino_game_list.csb") {}
    bool init() override;
    std::function<void(bool hasPaid)> onTapPlay;  // false: the player has too few tickets, or the casino has closed

private:
    void play();

    engine::Text* _price = nullptr;
};
