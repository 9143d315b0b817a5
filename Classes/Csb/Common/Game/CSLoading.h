#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the screen while the game is busy. The cover stays until its owner removes it.
class CSLoading : public BaseCsb {
public:
    CSLoading() : CSLoading("loading_02.csb") {}
    bool init() override;

    static CSLoading* create(engine::Node* parent);            // adds a cover to the parent, and returns it
    void playLastFrame() { gotoEndFrameAndPause("loading"); }  // covers the screen without an animation
    void fadeAway();  // lets touches through at once, and removes the cover after fading it out

    std::function<void()> onRemoveFromParent;  // called when the cover is removed from the screen

    void onExitTransitionDidStart() override;

protected:
    explicit CSLoading(const std::string& file) : BaseCsb(file) {}
};
