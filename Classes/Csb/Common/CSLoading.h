#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the screen while the game is busy, until its owner removes it or a request to the server fails.
class CSLoading : public BaseCsb {
public:
    CSLoading() : CSLoading("loading_02.csb") {}
    bool init() override;
    // Puts one on top of everything in `parent` and plays it once.
    static CSLoading* create(engine::Node* parent, Ended ended = {});
    void playLastFrame() { gotoEndFrameAndPause("loading"); }

    std::function<void()> onRemoveFromParent;

    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;

protected:
    explicit CSLoading(const std::string& file) : BaseCsb(file) {}
};

// The small turning circle that shows while a request to the server runs.
class CSLoadingCircle : public CSLoading {
public:
    CSLoadingCircle() : CSLoading("loading_03.csb") {}
    static CSLoadingCircle* create(engine::Node* parent);
    void onEnterTransitionDidFinish() override;
};
