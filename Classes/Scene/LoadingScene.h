#pragma once
#include "Scene/SceneWick.h"

// The scene between two screens. While it is shown, the game deletes the old screen, and then builds the next one. So
// the two screens are never in memory together. The player only sees the transition's cut-in or, before a large board,
// a loading picture.
class LoadingScene : public SceneWick {
public:
    LoadingScene(SceneStackInfo target, bool restartsGame);  // only for moveTo()
    // Moves to the screen `target`. With `restartsGame`, restarts the game if the server answers, and else moves to
    // `target`.
    static void moveTo(const SceneStackInfo& target, bool restartsGame = false);
    // Calls `function` at once or, while one screen replaces another, when the new screen has appeared. Otherwise, an
    // event that `function` sends would reach no screen.
    static void callAfterSceneChange(std::function<void()> function);
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void restartGameIfOnline();  // restarts the game, or opens the next screen if the server does not answer
    void openNextScreen();       // builds the next screen, and moves to it

    SceneStackInfo _target;
    bool _restartsGame;
    bool _showsLoading;  // whether the player sees the loading picture instead of the cut-in
};
