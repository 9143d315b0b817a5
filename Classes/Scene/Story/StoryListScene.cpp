#include "Scene/Story/StoryListScene.h"
#include "Csb/StoryListScene/CSPopupMenuStory.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "SceneManager.h"

using namespace engine;

static Scene* build(const SceneStackInfo& entry) {
    return make<StoryListScene>(entry.get<StoryListScene::ListType>(0));
}

static const SceneManager::Builder list(SceneType::StoryList, {.parameters = 1, .mayWait = true}, build);

void StoryListScene::initUI() {
    SceneWick::initUI();
    auto* screen = make<CSStoryListScene>();
    screen->onTapBack = [this] { moveToGlobalMenuScene(); };
    screen->setList(_type);
    addChild(screen);
    keepScrollPosition(need<ListView>(screen->getCsb(), "ListView"));
}

// A tap on a group of stories, such as those of a town, lists them in a popup. There, the player chooses one to play.
void StoryListScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen(GameEvent::showPopupStoryList,
           [this](const GoalStoryPopupInfo& group) { openPopup(this, make<CSPopupMenuStory>(group), /*z=*/0); });
    listen(GameEvent::moveToAlbumStory, [this](const GoalStoryInfo& story) {
        // Tells the next screen which story to play, and that the player comes back to this list afterwards.
        stories()->setStorySceneOriginInfo(story.type, StorySceneOrigin::ParamType::StoryId, story.storyId,
                                           SceneType::StoryList);
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Story));
    });
}
