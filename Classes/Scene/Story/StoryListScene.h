#pragma once
#include "Csb/StoryListScene/CSStoryListScene.h"
#include "Scene/SceneWick.h"
#include "Sounds.h"

// The stories that the player knows, to play them again.
class StoryListScene : public SceneWick {
public:
    using ListType = CSStoryListScene::ListType;

    explicit StoryListScene(ListType type) : _type(type) {}
    void onEnterTransitionDidFinish() override;

protected:
    const char* music() const override { return Sound::roomMusic; }
    void initUI() override;

private:
    ListType _type;
};
