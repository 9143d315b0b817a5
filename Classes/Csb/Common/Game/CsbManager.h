#pragma once
#include "Module/UI/SimpleCsb.h"

// Keeps the coins that rain over the slot machine from one visit to the next:
// building them all takes a while.
struct CsbManager {
    static CsbManager* getInstance();
    std::vector<engine::RefPtr<SimpleCsb>> coinList;
};
