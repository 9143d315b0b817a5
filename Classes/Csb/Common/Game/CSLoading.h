#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the screen while the game is busy, until its owner removes it.
class CSLoading : public BaseCsb {
public:
    CSLoading() : CSLoading("loading_02.csb") {}
    bool init() override;
    // Adds a new one to `parent`, in front of everything else there, and plays its animation once.
    static CSLoading* create(engine::Node* parent);
    void playLastFrame() { gotoEndFrameAndPause("loading"); }
    void fadeAway();  // lets touches through at once, fades out and removes itself

    std::function<void()> onRemoveFromParent;

    void onExitTransitionDidStart() override;

protected:
    explicit CSLoading(const std::string& file) : BaseCsb(file) {}
};
