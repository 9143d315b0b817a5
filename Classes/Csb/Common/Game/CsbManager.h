#pragma once
#include "Module/UI/SimpleCsb.h"

// Keeps the coins of the slot machine's CoinEffect between visits to the casino, since creating them takes a while.
struct CsbManager {
    static CsbManager* getInstance();
    // Created when the slot machine is first opened.
    std::vector<engine::RefPtr<SimpleCsb>> coinList;
};
