#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the screen until its owner removes it.
class CSLoading : public BaseCsb {
public:
    CSLoading() : CSLoading("loading_02.csb") {}
    bool init() override;

    static CSLoading* create(engine::Node* parent);
    void playLastFrame() { gotoEndFrameAndPause("loading"); }
    void fadeAway();  // lets touches through at once, and removes the cover at the end

    std::function<void()> onRemoveFromParent;

    void onExitTransitionDidStart() override;

protected:
    explicit CSLoading(const std::string& file) : BaseCsb(file) {}
};
