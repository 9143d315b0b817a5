#pragma once
#include "Scene/SceneWick.h"

// Stands between two screens for a frame, so that the old one is gone before the next one is built. Behind a cut-in, or
// for the large boards behind a loading picture.
class LoadingScene : public SceneWick {
public:
    explicit LoadingScene(SceneStackInfo target);
    static void moveTo(const SceneStackInfo& target);
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    void confirmDataMigrationProgress() override {}

private:
    void showTarget();

    SceneStackInfo _target;
    bool _showsLoading;
    bool _isDone = false;
};
