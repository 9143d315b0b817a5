#include "Scene/Story/StoryScene.h"
#include "Scene/Story/TutorialBaseScene.h"
#include "SceneManager.h"

using namespace engine;

// The prologue, with which the tutorial begins.
class TutorialStoryScene : public StoryScene {
protected:
    void initUI() override {
        StoryScene::initUI();
        removeExits(getWrapNode());
    }
    void moveToNextScene() override {
        make<TutorialService>()->proceedTutorial(TutorialPhase::Prologue);
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialRoulette));
    }
};

static const SceneManager::Builder prologue(SceneType::TutorialStory, {},
                                            [](const SceneStackInfo&) { return make<TutorialStoryScene>(); });
