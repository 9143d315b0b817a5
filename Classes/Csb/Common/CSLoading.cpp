#include "Csb/Common/CSLoading.h"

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
