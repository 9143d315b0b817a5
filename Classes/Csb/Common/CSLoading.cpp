#include "Csb/Common/CSLoading.h"
#include "engine/scene/Touch.h"

using namespace engine;

bool CSLoading::init() {
    BaseCsb::init();
    playLastFrame();
    return true;
}

CSLoading* CSLoading::create(Node* parent, Ended ended) {
    auto* loading = make<CSLoading>();
    parent->addChild(loading, topmost);
    loading->playAnimation("loading", false, std::move(ended));
    return loading;
}

void CSLoading::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen("SERVER_ON_FAILED_REQUEST", [this](void*) { removeFromParent(); });
}

void CSLoading::onExitTransitionDidStart() {
    BaseCsb::onExitTransitionDidStart();
    if (auto removed = onRemoveFromParent) removed();
}

CSLoadingCircle* CSLoadingCircle::create(Node* parent) {
    auto* circle = make<CSLoadingCircle>();
    parent->addChild(circle, topmost);
    return circle;
}

void CSLoadingCircle::onEnterTransitionDidFinish() {
    CSLoading::onEnterTransitionDidFinish();
    playAnimation("in", false, [this] { playAnimation("wait", true); });
}

namespace {

// Input is off while one of these stands in the running scene.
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
