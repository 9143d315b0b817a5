#include "Scene/RouletteScene.h"
#include "Scene/TutorialScene.h"
#include "SceneManager.h"

using namespace engine;

// A new player finds out where the journey leads first.
class TutorialRouletteScene : public TutorialScene<RouletteScene> {
protected:
    void initUI() override {
        RouletteScene::initUI();
        getScreen()->getBtnNext()->onTap = [this] {
            moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialCharaSelect));
        };
    }
    void listenToSteps() override {
        listen("EVENT_CUSTOM_ON_DECIDE_DEST",
               [this](void*) { tutorial()->proceedTutorial(TutorialService::Roulette); });
    }
};

static const SceneManager::Builder roulette(SceneType::TutorialRoulette, 0,
                                            [](const SceneStackInfo&) { return make<TutorialRouletteScene>(); });
