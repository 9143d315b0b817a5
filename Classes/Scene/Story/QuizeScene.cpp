#include "Scene/Story/QuizeScene.h"
#include "Csb/QuizeScene/BasePopupAnswer.h"
#include "Csb/QuizeScene/CSPopupQuizeDifficulty.h"
#include "Csb/QuizeScene/CSPopupQuizePic.h"
#include "Csb/QuizeScene/CSPopupQuizeText.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "SceneManager.h"
#include "Service/Game/CommonService.h"
#include "SoundManager.h"
#include "Sounds.h"

using namespace engine;

static const SceneManager::Builder quiz(SceneType::Quize, {.canReturn = SceneManager::never},
                                        [](const SceneStackInfo& entry) { return make<QuizeScene>(entry.get(0)); });

void QuizeScene::initUI() {
    SceneWick::initUI();
    _stage = setScreen(make<CSQuizeScene>());
    _stage->setSkipBtnVisible(false);
    _stage->onTapSkip = {};
}

void QuizeScene::onEnter() {
    RewardScene::onEnter();
    NativeExt::AdNativeBridge::stopAdstirInterstitial();
}

void QuizeScene::onEnterTransitionDidFinish() {
    RewardScene::onEnterTransitionDidFinish();
    common()->setCurrScreenName("QuizScene");
}

void QuizeScene::updateStage(const Line& line) {
    _stage->updateCharaState(getStorySvc()->getCharaId(), line);
    _stage->updateConversationWin(line);
    if (getStorySvc()->isFirstSeqInQuestion()) _stage->startQuestion();
}

bool QuizeScene::canShowBackBtn() const {
    return RewardScene::canShowBackBtn() && getStorySvc()->getPhase() <= QuizeService::Phase::Question;
}

// ---- Between the lines ----

// True if no line can follow now: the player first has to choose something or to see the earnings, or the quiz is over.
bool QuizeScene::showEffectAndReturnIfNeeded() {
    if (getStorySvc()->shouldShowDifficulty())
        showPopupDifficulty();
    else if (getStorySvc()->shouldShowChoice())
        showQuestion();
    else if (getStorySvc()->shouldShowReward())
        showEarnings();
    else
        return RewardScene::showEffectAndReturnIfNeeded();
    return true;
}

void QuizeScene::showPopupDifficulty() {
    pauseLines();
    auto* popup = make<CSPopupQuizeDifficulty>(getStorySvc());
    popup->onHide = [this](QuizeDifficulty difficulty) { startQuestion(difficulty); };
    addChild(popup);
    popup->show();
}

void QuizeScene::startQuestion(QuizeDifficulty difficulty) {
    getStorySvc()->loadQuestionData(difficulty);
    sounds()->playEffect(Sound::question);
    showNextLine();
}

void QuizeScene::showQuestion() {
    pauseLines();
    BasePopupAnswer* popup = nullptr;
    if (getStorySvc()->getStoryInfo().hasPictures())
        popup = make<CSPopupQuizePic>(getStorySvc());
    else
        popup = make<CSPopupQuizeText>(getStorySvc());
    popup->onHide = [this](bool isTimeUp) { onAnswerPopupHide(isTimeUp); };
    addChild(popup);
    popup->show();
}

void QuizeScene::onAnswerPopupHide(bool isTimeUp) {
    if (isTimeUp) getStorySvc()->loadTimeupData();
    showNextLine();
}

void QuizeScene::showEarnings() {
    sounds()->playEffect(Sound::reward);
    showReward(_stage);
}

void QuizeScene::postStoryFinished() {
    moveBack([](SceneStackInfo board) {
        board.transition = TransitionPW::Type::Cut;
        return board;
    });
}
