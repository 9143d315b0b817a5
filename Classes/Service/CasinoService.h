#pragma once
#include "engine/base/Ref.h"

// The casino's periods, and the game that the player holds.
class CasinoService : public engine::Ref {
public:
    bool isInCasinoTerm() const { return false; }
    bool isSlotHoldingOn() const { return false; }
    bool hasPlayedCasino() const { return false; }
    void resetCasinoStatusIfNeeded() {}
    void savePlayerCasinoData() {}
    void resetLtvParamPerDay() {}
    int getUltraFeverTicketCount() const { return 0; }
    void incUltraFeverTicketCount(int) {}
};
