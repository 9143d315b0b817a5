#pragma once
#include "engine/scene/Node.h"

namespace engine {

// The root of what is on the screen. Scenes are only ever replaced, never stacked.
class Scene : public Node {
public:
    Scene();
    // The scene's name in scripts and logs: its name(), or else its class name.
    std::string title() const;
};

Scene* runningScene();  // null before the first one
// Replaces the running scene at the end of the frame. Of several calls in one frame, only the last one counts. A call
// during a transition ends the transition early.
//
// The old scene gets onExitTransitionDidStart() and the new one onEnter(); then the transition runs, if `scene` is a
// TransitionScene; then the old scene gets onExit() and is released; last the new one gets
// onEnterTransitionDidFinish().
void replaceScene(Scene* scene);

// A scene that animates the change from one scene to the next. Both keep running, and are drawn below the transition's
// own children, until finish() is called. Hide either with setVisible().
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
