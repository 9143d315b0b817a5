#include "Scene/Story/OmikujiScene.h"
#include "Csb/OmikujiScene/CSOmikuji.h"
#include "GameManager.h"
#include "SceneManager.h"

using namespace engine;

static const SceneManager::Builder fortune(SceneType::Omikuji, {.canReturn = SceneManager::never},
                                           [](const SceneStackInfo& entry) {
                                               return make<OmikujiScene>(entry.get<OmikujiService::OmikujiType>(0));
                                           });

void OmikujiScene::initUI() {
    SceneWick::initUI();
    _stage = setScreen(make<RewardStage>("omikuji_scene.csb", BaseStoryCsb::StoryType::Omikuji));
}

void OmikujiScene::updateStage(const Line& line) {
    constexpr int sellerId = 7;  // the first sub character
    _stage->updateCharaState(sellerId, line);
    _stage->updateConversationWin(line);
}

// True if no line can follow now: the player first has to see something else, or the story has ended.
bool OmikujiScene::showEffectAndReturnIfNeeded() {
    if (getStorySvc()->shouldShowOmikuji()) {
        showOmikuji();
        return true;
    }
    if (getStorySvc()->shouldShowReward()) {
        showReward(_stage);
        return true;
    }
    return RewardScene::showEffectAndReturnIfNeeded();
}

// The player draws a fortune slip, and then its seller comments on it.
void OmikujiScene::showOmikuji() {
    pauseLines();
    auto* slips = make<CSOmikuji>(getStorySvc());
    slips->onFinish = [this] {
        getStorySvc()->loadStoryDataAfterDraw();
        showNextLine();
    };
    addChild(slips);
    slips->show();
}

void OmikujiScene::postStoryFinished() {
    moveBack([](SceneStackInfo board) {
        board.transition = TransitionPW::Type::Snerk;
        return board;
    });
}
