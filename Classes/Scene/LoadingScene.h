#pragma once
#include "Scene/SceneWick.h"

// The scene between two screens, so that the old one is freed before the next is built. It lasts one frame, unless it
// waits for the server, and is hidden by a cut-in or, for the large boards, by a loading picture.
class LoadingScene : public SceneWick {
public:
    LoadingScene(SceneStackInfo target, bool startsOver);
    // `startsOver`: the game begins anew instead, if its server can be reached.
    static void moveTo(const SceneStackInfo& target, bool startsOver = false);
    static bool isChangingScene();  // a change of screen is going on, with or without a scene between
    // Calls `tell` now or after a change of screen, during which nobody hears events.
    static void afterSceneChange(std::function<void()> tell);
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    void showTarget();

    SceneStackInfo _target;
    bool _startsOver, _showsLoading;
    bool _isDone = false;
};
