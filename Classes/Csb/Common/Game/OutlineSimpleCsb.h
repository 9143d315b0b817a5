#pragma once
#include "Module/UI/SimpleCsb.h"

// A SimpleCsb with an outline around its figure. It contains the layout twice: the rear copy draws the outline, and the
// front copy the figure itself. On slow phones, the player can turn outlines off.
class OutlineSimpleCsb : public SimpleCsb {
public:
    explicit OutlineSimpleCsb(std::string file) : SimpleCsb(std::move(file)) {}
    bool init() override;
    using SimpleCsb::playAnimation;
    void playAnimation(const std::string& name, bool loop = false, Ended ended = {}) override;

private:
    SimpleCsb* _frontCopy = nullptr;
};
