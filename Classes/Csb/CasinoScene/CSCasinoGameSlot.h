#pragma once
#include "Module/UI/BaseCsb.h"

namespace engine {
class Text;
}

// The slot machine's card in the lobby: the player's tickets, and the button that spends some of them on games.
class CSCasinoGameSlot : public BaseCsb {
public:
    CSCasinoGameSlot() : BaseCsb("casino_game_list.csb") {}
    bool init() override;
    void updateTicketCount();
    std::function<void(bool hasPaid)> onTapPlay;

private:
    void play();

    engine::Text* _price = nullptr;
};
