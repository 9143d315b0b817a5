#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the screen while the game is busy, until its owner removes it or any request to the server fails. It only
// covers: work that has to go on must not wait for it.
class CSLoading : public BaseCsb {
public:
    CSLoading() : CSLoading("loading_02.csb") {}
    bool init() override;
    // Puts one on top of everything in `parent` and plays it once.
    static CSLoading* create(engine::Node* parent);
    void playLastFrame() { gotoEndFrameAndPause("loading"); }

    std::function<void()> onRemoveFromParent;

    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;

protected:
    explicit CSLoading(const std::string& file) : BaseCsb(file) {}
};
