#pragma once
#include "Csb/Common/Game/CSLoadingCircle.h"
#include <memory>

// Shows the loading circle over a scene and blocks all touches, for as long as this object lives, and no longer than
// the scene. If several exist, touches are blocked until the last one is gone.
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
