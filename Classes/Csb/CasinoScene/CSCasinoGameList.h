#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

class CSCasinoGameSlot;

// The games that the casino offers now, a page for each. The slot machine is the only kind that has one.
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
