#pragma once
#include "Module/UI/SimpleCsb.h"

// Keeps the coins of the slot machine's CoinEffect, since creating them takes a while.
struct CsbManager {
    static CsbManager* getInstance();
    std::vector<engine::RefPtr<SimpleCsb>> coinList;
};
