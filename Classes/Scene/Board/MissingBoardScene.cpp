#include "Scene/Board/MissingBoardScene.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"

// Tells the player that the board's map cannot be loaded. The alert's button leads to where the player can go on.
void MissingBoardScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    queueAlert(CSPopupAlert::BtnType::Ok, "マップを読み込めませんでした。")->onTapOkBtn = [this] {
        const bool isEventBoardMissing = events()->getIsEventMapMode();
        if (isEventBoardMissing)
            moveScene(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));  // the main board may still load
        else
            moveToLogoScene();  // restarts the game, which can then download missing files
    };
}
