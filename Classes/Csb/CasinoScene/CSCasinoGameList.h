#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

// The casino's list of games, with a page for each. So far the slot machine is the only game.
class CSCasinoGameList : public BaseCsb {
public:
    explicit CSCasinoGameList(engine::Node* layoutNode) : BaseCsb("casino_game.csb", layoutNode) {}
    bool init() override;
    std::function<void(bool hasPaid)> onTapPlay;

private:
    void turnPage(int step);

    engine::PageView* _pages = nullptr;
};
