#pragma once
#include "Csb/Common/Game/CSLoadingCircle.h"
#include <memory>

// Shows the loading circle over a scene and blocks all touches, for as long as this object lives. When there are
// several, touches work again after the last one has ended. Leaving the scene ends them all.
//
// A request to a server can own a BusyScreen by its callback, which is deleted however the request ends:
//
//     auto answered = [busy = BusyScreen::cover(scene())](Outcome outcome) { ... };
class BusyScreen {
public:
    explicit BusyScreen(engine::Node* scene);
    BusyScreen(const BusyScreen&) = delete;
    ~BusyScreen() { end(); }
    void end();  // removes the loading circle; touches work again
    static std::shared_ptr<BusyScreen> cover(engine::Node* scene) { return std::make_shared<BusyScreen>(scene); }

private:
    engine::RefPtr<CSLoadingCircle> _circle;
};
