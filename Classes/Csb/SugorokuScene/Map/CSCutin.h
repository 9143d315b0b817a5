#pragma once
#include "Module/UI/BaseCsb.h"

// The base of what covers the board while the party is moved to another place.
class CSCutin : public BaseCsb {
protected:
    using BaseCsb::BaseCsb;
    // Covers the board, calls `onCovered`, uncovers it, calls `onEnded`, and removes this node.
    void play(std::function<void()> onCovered, std::function<void()> onEnded);
    virtual void uncover(std::function<void()> onUncovered) { playAnimation("out", std::move(onUncovered)); }

private:
    void finish(const std::function<void()>& onEnded);
};
