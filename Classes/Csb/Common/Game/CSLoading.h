#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the screen while the game is busy, until its owner removes it.
class CSLoading : public BaseCsb {
public:
    CSLoading() : CSLoading("loading_02.csb") {}
    bool init() override;
    // Puts one on top of everything in `parent` and plays it once.
    static CSLoading* create(engine::Node* parent);
    void playLastFrame() { gotoEndFrameAndPause("loading"); }
    void fadeAway();  // then removes itself; what it covered takes touches at once

    std::function<void()> onRemoveFromParent;

    void onExitTransitionDidStart() override;

protected:
    explicit CSLoading(const std::string& file) : BaseCsb(file) {}
};
