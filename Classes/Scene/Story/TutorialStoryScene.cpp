#include "Scene/Story/StoryScene.h"
#include "SceneManager.h"
#include "Service/Story/TutorialService.h"

using namespace engine;

// The tutorial's prologue.
class TutorialStoryScene : public StoryScene {
protected:
    void moveToNextScene() override {
        make<TutorialService>()->proceedTutorial(TutorialPhase::Prologue);
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialRoulette));
    }
};

static const SceneManager::Builder prologue(SceneType::TutorialStory, 0,
                                            [](const SceneStackInfo&) { return make<TutorialStoryScene>(); });
