#include "engine/scene/Scene.h"
#include "engine/base/ClassName.h"
#include "engine/base/FrameParts.h"
#include "engine/draw/View.h"
#include <typeinfo>

namespace engine {

class SceneSwitch {
public:
    RefPtr<Scene> running;
    RefPtr<Scene> requested;            // set by replaceScene() in this frame, or null
    bool isTransitionFinished = false;  // set by TransitionScene::finish() in this frame

    void apply() {
        const RefPtr<Scene> next = std::exchange(requested, nullptr);
        const bool wasFinished = std::exchange(isTransitionFinished, false);
        if (next) {
            if (isInTransition()) endTransition();
            replaceBy(next);
        } else if (wasFinished && isInTransition()) {
            endTransition();
            running->onEnterTransitionDidFinish();
        }
    }

private:
    bool isInTransition() const { return dynamic_cast<TransitionScene*>(running.get()); }

    void replaceBy(const RefPtr<Scene>& next) {
        RefPtr<Scene> old = std::exchange(running, next);
        if (old) old->onExitTransitionDidStart();
        // endTransition() later calls onExit() of the old scene.
        if (auto* transition = dynamic_cast<TransitionScene*>(next.get())) {
            transition->_outgoing = old;
            transition->onEnter();
            transition->_incoming->onEnter();
            transition->onEnterTransitionDidFinish();
            return;
        }
        next->onEnter();
        if (old) old->onExit();
        old = nullptr;  // frees the old scene's memory, before the next one loads its data
        next->onEnterTransitionDidFinish();
    }

    void endTransition() {
        RefPtr<TransitionScene> transition = dynamic_cast<TransitionScene*>(running.get());
        if (transition->_outgoing) transition->_outgoing->onExit();
        transition->_outgoing = nullptr;
        running = std::exchange(transition->_incoming, nullptr);
        transition->onExitTransitionDidStart();
        transition->onExit();
    }
};

namespace {
SceneSwitch& scenes = *new SceneSwitch;
}

Scene::Scene() { setSize(viewSize()); }

std::string Scene::title() const { return name().empty() ? className(typeid(*this).name()) : name(); }

Scene* runningScene() { return scenes.running; }
void replaceScene(Scene* scene) { scenes.requested = scene; }
void switchScenes() { scenes.apply(); }

void TransitionScene::finish() {
    if (scenes.running == this) scenes.isTransitionFinished = true;
}

void TransitionScene::visit(Canvas& canvas, const Transform& parentToWorld, Color tint) {
    if (_outgoing) _outgoing->visit(canvas, parentToWorld, tint);
    if (_incoming) _incoming->visit(canvas, parentToWorld, tint);
    Scene::visit(canvas, parentToWorld, tint);
}

}  // namespace engine
