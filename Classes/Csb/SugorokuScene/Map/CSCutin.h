#pragma once
#include "Module/UI/BaseCsb.h"

// The base of the animations that cover the board while the party is moved to another place. play() covers the board,
// calls `covered`, uncovers it, calls `ended` and removes this node.
class CSCutin : public BaseCsb {
protected:
    using BaseCsb::BaseCsb;
    void play(Ended covered, Ended ended);
    virtual void open(Ended opened) { playAnimation("out", false, std::move(opened)); }
};
