#pragma once
#include "Module/UI/SimpleCsb.h"

// A SimpleCsb with an outline: it draws the layout once with the outline shader, and once more, plain, on top.
class OutlineSimpleCsb : public SimpleCsb {
public:
    using SimpleCsb::SimpleCsb;
    bool init() override;
    void playAnimation(const std::string& name, bool loop = false, Ended ended = {}) override;

private:
    SimpleCsb* _plain = nullptr;
};
