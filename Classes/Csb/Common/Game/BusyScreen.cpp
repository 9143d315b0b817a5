#include "Csb/Common/Game/BusyScreen.h"
#include "engine/scene/Touch.h"

using namespace engine;

namespace {

// Input is disabled while a BusyCircle is in the running scene.
class BusyCircle : public CSLoadingCircle {
    void onEnter() override {
        CSLoadingCircle::onEnter();
        ++covers;
        setInputEnabled(false);
    }
    void onExit() override {
        CSLoadingCircle::onExit();
        setInputEnabled(--covers == 0);
    }
    static inline int covers = 0;
};

}  // namespace

BusyScreen::BusyScreen(Node* scene) : _circle(make<BusyCircle>()) {
    if (scene) scene->addChild(_circle, topmost);
}

void BusyScreen::end() { _circle->removeFromParent(); }
