#include "Scene/InitialScene.h"
#include "Csb/Title/CSInitialScene.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "Service/CommonService.h"
#include "Service/ServerService.h"

using namespace engine;

static const SceneManager::Builder initial(SceneType::Initial, 0,
                                           [](const SceneStackInfo&) { return make<InitialScene>(); });

void InitialScene::initUI() {
    SceneWick::initUI();
    auto* popup = make<CSInitialScene>();
    popup->onTapStart = [this] {
        auto* game = GameManager::getInstance();
        if (!game->getServerSvc()->hasInitialzedUserData().value_or(false)) {
            showAlertAndMoveToLogoScene(game->getWordParam().init_user_data_failed_text);
            return;
        }
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::TutorialTitle));
    };
    addChild(popup);
    popup->show();
}

void InitialScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    GameManager::getInstance()->getCommonSvc()->setCurrScreenName("InitialScene");
}
