#include "Csb/Common/Game/CSLoading.h"
#include "GameEvents.h"

using namespace engine;

bool CSLoading::init() {
    BaseCsb::init();
    playLastFrame();
    return true;
}

CSLoading* CSLoading::create(Node* parent) {
    auto* loading = make<CSLoading>();
    parent->addChild(loading, topmost);
    loading->playAnimation("loading");
    return loading;
}

void CSLoading::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::serverOnFailedRequest, [this] { removeFromParent(); });
}

void CSLoading::onExitTransitionDidStart() {
    BaseCsb::onExitTransitionDidStart();
    notify(onRemoveFromParent);
}
