#pragma once
#include "Module/UI/SimpleCsb.h"

// Has the layout twice: the rear copy draws an outline, and the front copy the figure itself. The player can turn
// outlines off for a slow phone.
class OutlineSimpleCsb : public SimpleCsb {
public:
    explicit OutlineSimpleCsb(std::string file) : SimpleCsb(std::move(file)) {}
    bool init() override;
    using SimpleCsb::playAnimation;
    void playAnimation(const std::string& name, bool loop = false, Ended ended = {}) override;

private:
    SimpleCsb* _frontCopy = nullptr;
};
