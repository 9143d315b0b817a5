#include "Scene/InitialScene.h"
#include "Csb/Title/CSInitialScene.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "Service/CommonService.h"

using namespace engine;

static const SceneManager::Builder initial(SceneType::Initial, 0,
                                           [](const SceneStackInfo&) { return make<InitialScene>(); });

void InitialScene::initUI() {
    SceneWick::initUI();
    auto* popup = make<CSInitialScene>();
    popup->onTapStart = [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialTitle)); };
    addChild(popup);
    popup->show();
}

void InitialScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    GameManager::getInstance()->getCommonSvc()->setCurrScreenName("InitialScene");
}
