#pragma once
#include "Scene/SceneWick.h"

// Deletes the old screen, and then builds the next one, so that both are never in memory together. The player only sees
// the transition's cut-in or, before a large board, a loading picture.
class LoadingScene : public SceneWick {
public:
    LoadingScene(SceneStackInfo target, bool restartsGame);  // only for moveTo()
    // `restartsGame`: if the server answers, restarts the game instead.
    static void moveTo(const SceneStackInfo& target, bool restartsGame = false);
    // Calls the function at once or, while one screen replaces another, when the new one has appeared: before that, an
    // event would reach no screen.
    static void callAfterSceneChange(std::function<void()> function);
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void restartGameIfOnline();
    void openNextScreen();

    SceneStackInfo _target;
    bool _restartsGame;
    bool _showsLoading;  // a loading picture; false: the picture with which the transition has covered the old screen
};
