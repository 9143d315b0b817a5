#pragma once
#include "engine/scene/Node.h"

namespace engine {

// The root of all nodes on the screen. Only one scene is running at a time.
class Scene : public Node {
public:
    Scene();
    std::string title() const;  // for scripts and logs: its name(), or else its class
};

Scene* runningScene();  // null until the first scene begins
// The new scene begins at the end of the frame; of several calls, the last one counts. Ends a running transition at
// once.
//
// First the old scene gets onExitTransitionDidStart(), and the new one onEnter(). If `scene` is a TransitionScene, the
// transition runs now. Then the old scene gets onExit(), and is released; the new one onEnterTransitionDidFinish().
void replaceScene(Scene* scene);

// Until finish(), both scenes run, and are drawn behind the transition's children, unless it hides one of them.
class TransitionScene : public Scene {
public:
    explicit TransitionScene(Scene* incoming) : _incoming(incoming) {}
    Scene* incoming() const { return _incoming; }
    Scene* outgoing() const { return _outgoing; }
    void finish();  // takes effect at the end of the frame

    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

private:
    friend class SceneSwitch;
    RefPtr<Scene> _incoming, _outgoing;
};

}  // namespace engine
