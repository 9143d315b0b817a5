#include "Scene/CharaSelectScene.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "Service/SugorokuService.h"
#include "SoundManager.h"

static const SceneManager::Builder charaSelect(SceneType::CharaSelect, 1, [](const SceneStackInfo& entry) {
    return engine::make<CharaSelectScene>(entry.get<CharaSelectScene::Trigger>(0));
});

static GameManager* game() { return GameManager::getInstance(); }

void CharaSelectScene::initUI() {
    SceneWick::initUI();
    game()->getSugorokuSvc()->keepPrevPlayerInfo();
    _selection = engine::make<CSCharaSelect>(_trigger == Trigger::EventMenu || _trigger == Trigger::AfterRoulette);
    _selection->onTapNext = [this] { onTapReturn(true); };
    _selection->onTapReturn = [this] { onTapReturn(false); };
    _selection->onTapAR = [this] { moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AR)); };
    addChild(_selection);
}

void CharaSelectScene::onEnter() {
    SceneWick::onEnter();
    SoundManager::getInstance()->playBackgroundMusic("ae8b6efd2f2aac7ea838262d0badc065387676be.png");
}

void CharaSelectScene::onTapReturn(bool isDecided) {
    if (isDecided)
        _selection->updateCharaOrder();
    else
        game()->getSugorokuSvc()->rewindPrevPlayerInfo();
    if (_trigger == Trigger::AfterRoulette)
        moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
    else if (_trigger >= Trigger::Menu && _trigger < Trigger::AfterRoulette)
        moveToBackScene();
    else
        moveToHomeScene();
}
