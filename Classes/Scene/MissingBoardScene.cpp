#include "Scene/MissingBoardScene.h"
#include "GameManager.h"
#include "Service/EventService.h"

void MissingBoardScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    queueAlert(CSPopupAlert::BtnType::Ok, "マップを読み込めませんでした。")->onTapOkBtn = [this] {
        if (GameManager::getInstance()->getEventSvc()->getIsEventMapMode())
            moveScene(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
        else
            moveToLogoScene();
    };
}
