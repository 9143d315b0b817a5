#pragma once
#include "engine/scene/Node.h"

namespace engine {

// The root of what is on the screen. Scenes are only ever replaced, never stacked.
class Scene : public Node {
public:
    Scene();
    // What scripts and logs call it: its name, else its class.
    std::string title() const;
};

Scene* runningScene();  // null before the first one
// Takes effect between two frames; of two in one frame, or one during a transition, the last wins. The old scene gets
// onExitTransitionDidStart, the new one onEnter; then comes the transition, if the new one is one; then the old scene's
// onExit and release, and last the new scene's onEnterTransitionDidFinish.
void replaceScene(Scene* scene);

// A scene that leads from one to the next: both live and are drawn below its own children until finish() is called.
// Hide either with setVisible().
class TransitionScene : public Scene {
public:
    explicit TransitionScene(Scene* incoming) : _incoming(incoming) {}
    Scene* incoming() const { return _incoming; }
    Scene* outgoing() const { return _outgoing; }
    void finish();

    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

private:
    friend class SceneSwitch;
    RefPtr<Scene> _incoming, _outgoing;
};

}  // namespace engine
