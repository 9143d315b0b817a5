#pragma once
#include "Csb/StoryListScene/CSStoryListScene.h"
#include "Scene/SceneWick.h"

// The screen on which the player replays stories.
class StoryListScene : public SceneWick {
public:
    using ListType = CSStoryListScene::ListType;

    explicit StoryListScene(ListType type) : _type(type) {}
    void onEnter() override;
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;

private:
    ListType _type;
};
