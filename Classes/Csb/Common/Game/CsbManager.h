#pragma once
#include "Module/UI/SimpleCsb.h"

// Keeps the slot machine's CoinEffect between visits, since building all its coins takes a while.
struct CsbManager {
    static CsbManager* getInstance();
    std::vector<engine::RefPtr<SimpleCsb>> coinList;
};
