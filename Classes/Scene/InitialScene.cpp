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
        // There is no tutorial yet: whoever starts has finished it.
        constexpr int finished = 14;
        game->_playerEntity.tutorial_phase = finished;
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Title));
    };
    addChild(popup);
    popup->show();
}

void InitialScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    GameManager::getInstance()->getCommonSvc()->setCurrScreenName("InitialScene");
}
