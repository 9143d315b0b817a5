#include "GameEvents.h"
#include "Scene/Board/RouletteScene.h"
#include "Scene/Story/TutorialScene.h"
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
        listen(GameEvent::onDecideDest, [this] { tutorial()->proceedTutorial(TutorialPhase::Roulette); });
    }
};

static const SceneManager::Builder roulette(SceneType::TutorialRoulette, 0,
                                            [](const SceneStackInfo&) { return make<TutorialRouletteScene>(); });
