#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the board while the party changes its place: first it closes, runs `covered`, opens again, runs `ended`, and
// is gone.
class CSCutin : public BaseCsb {
protected:
    using BaseCsb::BaseCsb;
    void play(Ended covered, Ended ended);
    virtual void open(Ended opened) { playAnimation("out", false, std::move(opened)); }
};
