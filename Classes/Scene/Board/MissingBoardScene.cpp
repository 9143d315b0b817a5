#include "Scene/Board/MissingBoardScene.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"

void MissingBoardScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    queueAlert(CSPopupAlert::BtnType::Ok, "マップを読み込めませんでした。")->onTapOkBtn = [this] {
        if (events()->getIsEventMapMode())
            moveScene(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
        else
            moveToLogoScene();
    };
}
