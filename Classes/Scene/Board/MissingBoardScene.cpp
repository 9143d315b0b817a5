#include "Scene/Board/MissingBoardScene.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"

void MissingBoardScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    queueAlert(CSPopupAlert::BtnType::Ok, "マップを読み込めませんでした。")->onTapOkBtn = [this] {
        const bool isEventBoardMissing = events()->getIsEventMapMode();
        if (isEventBoardMissing)  // the player can still play on the land's board
            moveScene(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
        else
            moveToLogoScene();  // restarts the game, which may load the map then
    };
}
