#pragma once
#include "Csb/Common/Game/CSLoadingCircle.h"
#include <memory>

// Covers a scene with the loading circle and blocks all touches for as long as this object lives. Capture it in the
// callback of a server request: however the request ends, the player gets the screen back. With several covers, input
// returns when the last one ends; the end of the scene lifts them all.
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
