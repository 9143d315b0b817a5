#pragma once
#include "Csb/Common/Game/CSLoadingCircle.h"
#include <memory>

// Covers a scene with the turning circle and keeps all touches away, for as long as somebody holds it. Whoever waits
// for the server captures it in the answer's function: however the request ends, the player gets the screen back. Of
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
