#include "Scene/StoryListScene.h"
#include "Csb/StoryListScene/CSPopupMenuStory.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "SoundManager.h"

using namespace engine;

static const SceneManager::Builder list(SceneType::StoryList, 1, [](const SceneStackInfo& entry) {
    return make<StoryListScene>(entry.get<StoryListScene::ListType>(0));
});

static GameManager* game() { return GameManager::getInstance(); }

void StoryListScene::initUI() {
    SceneWick::initUI();
    auto* screen = make<CSStoryListScene>();
    screen->onTapBack = [this] { moveToGlobalMenuScene(); };
    screen->setList(_type);
    addChild(screen);
}

void StoryListScene::onEnter() {
    SceneWick::onEnter();
    SoundManager::getInstance()->playBackgroundMusic("ed1b94f140746916f6be6e3e78b9fe59b62facce.png");
}

void StoryListScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_SHOW_POPUP_STORY_LIST", [this](void* group) {
        openPopup(this, make<CSPopupMenuStory>(*static_cast<GoalStoryPopupInfo*>(group)), 0);
    });
    listen("EVENT_CUSTOM_MOVE_TO_ALBUM_STORY", [this](void* story) {
        const auto& chosen = *static_cast<GoalStoryInfo*>(story);
        game()->getStoryInvokeSvc()->setStorySceneOriginInfo(chosen.type, StorySceneOrigin::ParamType::StoryId,
                                                             chosen.storyId, SceneType::StoryList);
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Story));
    });
}
