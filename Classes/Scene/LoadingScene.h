#pragma once
#include "Scene/SceneWick.h"

// The scene between two screens. It lets the old screen be freed before the next one is built, so that the memory never
// holds both. The player only sees the transition's cut-in or, before a large board, a loading picture.
class LoadingScene : public SceneWick {
public:
    LoadingScene(SceneStackInfo target, bool restartsGame);
    // Moves to the screen `target`. `restartsGame`: the move restarts the game, so it waits until the server answers.
    static void moveTo(const SceneStackInfo& target, bool restartsGame = false);
    // Calls `function` at once or, while one screen replaces another, when the new screen has appeared. Otherwise, an
    // event that `function` sends would reach no screen.
    static void callAfterSceneChange(std::function<void()> function);
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void restartGameIfOnline();  // restarts the game, or shows the target if the server does not answer
    void showTarget();           // builds the next screen, and moves to it

    SceneStackInfo _target;
    bool _restartsGame;
    bool _showsLoading;  // whether the player sees the loading picture instead of the cut-in
    bool _isTargetShown = false;
};
