#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/ListView.h"

// The casino's list of games, with a page for each. So far the slot machine is the only game.
class CSCasinoGameList : public BaseCsb {
public:
    explicit CSCasinoGameList(engine::Node* drawn) : BaseCsb("casino_game.csb", drawn) {}
    bool init() override;
    std::function<void(bool hasPaid)> onTapPlay;

private:
    void turnPage(int step);  // 1: to the next; -1: to the one before

    engine::PageView* _pages = nullptr;
};
