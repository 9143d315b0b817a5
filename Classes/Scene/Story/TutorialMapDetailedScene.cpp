#include "GameEvents.h"
#include "Scene/Board/MapDetailedScene.h"
#include "Scene/Story/TutorialBaseScene.h"
#include "SceneManager.h"

using namespace engine;

class TutorialMapDetailedScene : public TutorialBaseScene<MapDetailedScene> {
protected:
    void initUI() override {
        MapDetailedScene::initUI();
        getScreen()->onTapReturn = [this] {
            if (tutorial()->proceedTutorial(TutorialPhase::Map))
                moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialSugoroku, TransitionPW::Type::Cut));
        };
    }
    void listenToPhaseEvents() override {
        listen(GameEvent::tutorialShowHand, [this] { pointAt(getScreen()->getButton("//btn_Return")); });
    }
};

static const SceneManager::Builder map(SceneType::TutorialMapDetailed, {.isLarge = true},
                                       [](const SceneStackInfo&) { return make<TutorialMapDetailedScene>(); });
