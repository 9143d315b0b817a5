#pragma once
#include "Module/UI/SimpleCsb.h"

// A SimpleCsb with an outline around its figure. It contains the layout twice: the lower copy is drawn only as an
// outline, the upper one as it is. The player's low-load setting leaves the outline out.
class OutlineSimpleCsb : public SimpleCsb {
public:
    explicit OutlineSimpleCsb(std::string file) : SimpleCsb(std::move(file)) {}
    bool init() override;
    using SimpleCsb::playAnimation;
    void playAnimation(const std::string& name, bool loop = false, Ended ended = {}) override;

private:
    SimpleCsb* _plain = nullptr;
};
