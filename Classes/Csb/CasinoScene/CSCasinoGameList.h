#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

class CSCasinoGameSlot;

// The casino's list of games, one page for each. Only the slot machine has a page.
class CSCasinoGameList : public BaseCsb {
public:
    explicit CSCasinoGameList(engine::Node* drawn) : BaseCsb("casino_game.csb", drawn) {}
    bool init() override;
    void updateTicketCount();
    std::function<void(bool hasPaid)> onTapPlay;

private:
    void turn(int pages);

    engine::PageView* _pages = nullptr;
    std::vector<CSCasinoGameSlot*> _slots;
};
