#include "GameEvents.h"
#include "Scene/Board/RouletteScene.h"
#include "Scene/Story/TutorialBaseScene.h"
#include "SceneManager.h"

using namespace engine;

// The roulette that draws the party's first destination. During the tutorial, SugorokuService::getDestList() puts only
// one town on it.
class TutorialRouletteScene : public TutorialBaseScene<RouletteScene> {
protected:
    void initUI() override {
        RouletteScene::initUI();
        getScreen()->getBtnNext()->onTap = [this] {
            moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialCharaSelect));
        };
    }
    void listenToPhaseEvents() override {
        getScreen()->hideChara();  // until onGuideFinished(), as the guide would cover the character
        listen(GameEvent::onDecideDest, [this] { tutorial()->proceedTutorial(TutorialPhase::Roulette); });
    }
    void onGuideFinished() override { getScreen()->showChara(); }
};

static const SceneManager::Builder roulette(SceneType::TutorialRoulette, {},
                                            [](const SceneStackInfo&) { return make<TutorialRouletteScene>(); });
