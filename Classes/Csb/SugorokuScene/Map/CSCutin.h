#pragma once
#include "Module/UI/BaseCsb.h"

// A cut-in that covers the board while the party is moved. It closes, calls `covered`, opens again, calls `ended`, and
// removes itself.
class CSCutin : public BaseCsb {
protected:
    using BaseCsb::BaseCsb;
    void play(Ended covered, Ended ended);
    virtual void open(Ended opened) { playAnimation("out", false, std::move(opened)); }
};
