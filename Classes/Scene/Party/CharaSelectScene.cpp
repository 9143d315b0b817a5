#include "Scene/Party/CharaSelectScene.h"
#include "GameManager.h"
#include "SceneManager.h"
#include "Service/Board/SugorokuService.h"

static engine::Scene* build(const SceneStackInfo& entry) {
    return engine::make<CharaSelectScene>(entry.get<CharaSelectScene::Trigger>(0), entry.get(1));
}

static const SceneManager::Builder charaSelect(SceneType::CharaSelect, {.parameters = 1}, build);

// Here, the player chooses who walks in front, who rests, and what everybody wears.
void CharaSelectScene::initUI() {
    SceneWick::initUI();
    if (!_isResumed) sugoroku()->keepPrevPlayerInfo();  // for onTapReturn(), which may undo the changes
    // The player can send characters to rest only in events, and after the roulette, when a trip begins.
    const bool canSendToRest = _trigger == Trigger::EventMenu || _trigger == Trigger::AfterRoulette;
    _selection = engine::make<CSCharaSelect>(canSendToRest);
    _selection->onTapNext = [this] { onTapReturn(/*isDecided=*/true); };
    _selection->onTapReturn = [this] { onTapReturn(/*isDecided=*/false); };
    _selection->onTapAR = [this] { moveToAR(); };
    addChild(_selection);
}

void CharaSelectScene::moveToAR() {
    constexpr bool isResumed = true;  // after the camera, initUI() must keep the old copy of the party, for the undo
    scenes()->setCurrentSceneStackInfo(
        SceneStackInfo(SceneType::CharaSelect, TransitionPW::Type::White, _trigger, isResumed));
    moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::AR));
}

// The button "next" keeps the new party (`isDecided`), "back" restores the old one.
void CharaSelectScene::onTapReturn(bool isDecided) {
    if (isDecided) {
        _selection->updateCharaOrder();
        sugoroku()->acceptPartyChanges();
    } else {
        sugoroku()->rewindPrevPlayerInfo();
    }
    switch (_trigger) {
    case Trigger::Menu:
    case Trigger::EventMenu: return moveToBackScene();
    case Trigger::AfterRoulette:
        return moveToNextSceneWithSceneStackInfo(SceneStackInfo(SceneType::Sugoroku, TransitionPW::Type::Cut));
    }
    moveToHomeScene();  // only reached if this screen was opened with an unknown `Trigger`
}
