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

// Covers a scene with that circle and keeps all touches away, for as long as somebody holds it. Whoever waits for the
// server captures it in the answer's function: however the request ends, the player gets the screen back. Of
// several covers the last one does so; a failed request or the end of the scene lifts them all.
class BusyScreen {
public:
    explicit BusyScreen(engine::Node* scene);
    BusyScreen(const BusyScreen&) = delete;
    ~BusyScreen() { end(); }
    void end();
    static std::shared_ptr<BusyScreen> cover(engine::Node* scene) { return std::make_shared<BusyScreen>(scene); }

private:
    engine::RefPtr<CSLoadingCircle> _circle;
};
