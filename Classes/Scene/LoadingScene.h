#pragma once
#include "Scene/SceneWick.h"

// The scene between two screens, so that the old one is freed before the next is built. It lasts one frame, unless it
// waits for the server. All that the player sees of it is the transition's cut-in or, before a large board, a loading
// picture.
class LoadingScene : public SceneWick {
public:
    LoadingScene(SceneStackInfo target, bool startsOver);
    // `startsOver`: restarts the game instead, if the server can be reached.
    static void moveTo(const SceneStackInfo& target, bool startsOver = false);
    // Calls `function` now or, while one screen gives way to another, as soon as the new one listens to events.
    static void afterSceneChange(std::function<void()> function);
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void startOverIfOnline();
    void showTarget();

    SceneStackInfo _target;
    bool _startsOver;
    bool _showsLoading;  // the loading picture, instead of the cut-in
    bool _isTargetShown = false;
};
