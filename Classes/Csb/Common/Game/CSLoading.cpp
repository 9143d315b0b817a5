#include "Csb/Common/Game/CSLoading.h"
#include "engine/scene/Action.h"
#include "engine/ui/Widget.h"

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

void CSLoading::fadeAway() {
    constexpr float seconds = 0.15f;
    if (auto* ground = find<Widget>(getCsb(), "ground")) ground->setTouchEnabled(false);
    run(sequence({fadeOut(seconds), call([this] { removeFromParent(); })}));
}

void CSLoading::onExitTransitionDidStart() {
    BaseCsb::onExitTransitionDidStart();
    notify(onRemoveFromParent);
}
