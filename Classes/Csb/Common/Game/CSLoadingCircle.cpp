#include "Csb/Common/Game/CSLoadingCircle.h"

using namespace engine;

CSLoadingCircle* CSLoadingCircle::create(Node* parent) {
    auto* circle = make<CSLoadingCircle>();
    parent->addChild(circle, topmost);
    return circle;
}

void CSLoadingCircle::onEnterTransitionDidFinish() {
    CSLoading::onEnterTransitionDidFinish();
    playAnimation("in", [this] { loopAnimation("wait"); });
}
