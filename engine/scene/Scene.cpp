#include "engine/scene/Scene.h"
#include "engine/base/ClassName.h"
#include "engine/base/FrameParts.h"
#include "engine/draw/View.h"
#include <typeinfo>

namespace engine {

// Owns the running scene and carries out one replacement at a time.
class SceneSwitch {
public:
    RefPtr<Scene> running, wanted;
    bool isFinishing = false;

    void apply() {
        bool isTransitionOver = std::exchange(isFinishing, false);
        if (RefPtr<Scene> next = std::exchange(wanted, nullptr))
            replaceBy(next);
        else if (isTransitionOver)
            finishTransition();
    }

private:
    void replaceBy(RefPtr<Scene> next) {
        if (auto* broken = dynamic_cast<TransitionScene*>(running.get()))
            leave(std::exchange(running, abandon(broken)));
        RefPtr<Scene> old = std::exchange(running, next);
        if (old) old->onExitTransitionDidStart();
        if (auto* transition = dynamic_cast<TransitionScene*>(next.get())) {
            transition->_outgoing = old;
            transition->onEnter();
            transition->_incoming->onEnter();
            transition->onEnterTransitionDidFinish();
            return;
        }
        next->onEnter();
        if (old) old->onExit();
        old = nullptr;
        next->onEnterTransitionDidFinish();
    }

    void finishTransition() {
        RefPtr<TransitionScene> transition = dynamic_cast<TransitionScene*>(running.get());
        if (!transition) return;
        running = abandon(transition.get());
        leave(transition);
        transition = nullptr;
        running->onEnterTransitionDidFinish();
    }

    // Ends a transition early: exits the outgoing scene and returns the incoming one.
    RefPtr<Scene> abandon(TransitionScene* transition) {
        if (RefPtr<Scene> old = std::exchange(transition->_outgoing, nullptr)) old->onExit();
        return std::exchange(transition->_incoming, nullptr);
    }

    void leave(RefPtr<Scene> scene) {
        scene->onExitTransitionDidStart();
        scene->onExit();
    }
};

namespace {
SceneSwitch& scenes = *new SceneSwitch;
}

Scene::Scene() { setSize(viewSize()); }

std::string Scene::title() const { return name().empty() ? className(typeid(*this).name()) : name(); }

Scene* runningScene() { return scenes.running; }
void replaceScene(Scene* scene) { scenes.wanted = scene; }
void switchScenes() { scenes.apply(); }

void TransitionScene::finish() {
    if (scenes.running == this) scenes.isFinishing = true;
}

void TransitionScene::visit(Canvas& canvas, const Transform& parentToWorld, Color tint) {
    if (_outgoing) _outgoing->visit(canvas, parentToWorld, tint);
    if (_incoming) _incoming->visit(canvas, parentToWorld, tint);
    Scene::visit(canvas, parentToWorld, tint);
}

}  // namespace engine
