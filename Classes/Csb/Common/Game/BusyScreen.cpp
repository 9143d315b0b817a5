#include "Csb/Common/Game/BusyScreen.h"
#include "engine/scene/Touch.h"

using namespace engine;

namespace {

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
    static inline int count = 0;
};

}  // namespace

BusyScreen::BusyScreen(Node* scene) : _circle(make<BusyCircle>()) {
    if (scene) scene->addChild(_circle, topmost);
}

void BusyScreen::end() { _circle->removeFromParent(); }
