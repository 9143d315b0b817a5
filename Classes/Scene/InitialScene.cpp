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
    popup->onTapStart = [this] {
        // There is no tutorial yet: whoever starts has finished it.
        constexpr int finished = 14;
        GameManager::getInstance()->_playerEntity.tutorial_phase = finished;
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Title));
    };
    addChild(popup);
    popup->show();
}

void InitialScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    GameManager::getInstance()->getCommonSvc()->setCurrScreenName("InitialScene");
}
