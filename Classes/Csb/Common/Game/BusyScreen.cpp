#include "Csb/Common/Game/BusyScreen.h"
#include "engine/scene/Touch.h"

using namespace engine;

namespace {

// Touches are disabled while at least one BusyCircle is in the running scene.
class BusyCircle : public CSLoadingCircle {
    void onEnter() override {
        CSLoadingCircle::onEnter();
        ++count;
        setInputEnabled(false);
    }
    void onExit() override {
        CSLoadingCircle::onExit();
        --count;
        setInputEnabled(count == 0);
    }
    static inline int count = 0;  // how many BusyCircles are in the running scene
};

}  // namespace

BusyScreen::BusyScreen(Node* scene) : _circle(make<BusyCircle>()) {
    if (scene) scene->addChild(_circle, topmost);
}

void BusyScreen::end() { _circle->removeFromParent(); }
