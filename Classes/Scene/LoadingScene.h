#pragma once
#include "Scene/SceneWick.h"

// The scene between two screens. It lets the old screen be freed before the next one is built, so that the memory never
// holds both. The player only sees the transition's cut-in or, before a large board, a loading picture.
class LoadingScene : public SceneWick {
public:
    LoadingScene(SceneStackInfo target, bool restartsGame);
    static void moveTo(const SceneStackInfo& target, bool restartsGame = false);  // `restartsGame`: only if online
    // Calls `function` at once or, during a change of screens, when the new one has appeared: an event that is sent
    // before that would reach no screen.
    static void callAfterSceneChange(std::function<void()> function);
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void restartGameIfOnline();  // shows the target when the server does not answer
    void showTarget();           // builds the next screen, and moves to it

    SceneStackInfo _target;
    bool _restartsGame;
    bool _showsLoading;  // whether the player sees the loading picture instead of the cut-in
    bool _isTargetShown = false;
};
