#include "Csb/SlotScene/CSSlotScene.h"
#include "Csb/Common/Game/CSBtnCamera.h"
#include "Csb/Common/Game/CSBtnReturn.h"
#include "Csb/Common/Game/DebugStrip.h"
#include "Csb/Common/Shop/CoinEffect.h"
#include "Csb/Common/Story/OutlineRealChara.h"
#include "Csb/SlotScene/CSBtnUltraFever.h"
#include "Csb/SlotScene/CSPopupSlotPromotion.h"
#include "GameManager.h"
#include "Service/Game/DebugService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;
using FeverType = SlotLotteryService::FeverType;

// ---- Building ----

bool CSSlotScene::init() {
    BaseCsb::init();
    _stage = need(getCsb(), "Panel_38");
    initMachine();
    _darkness = addPart<SimpleCsb>(this, need(_stage, "node_BG_dark"), "BG_dark.csb");  // during a fever
    initButtons();
    initHost();
    // The jackpot lets the most coins rain.
    const int maxCoins = casino()->getPictureInfo(PicType::Triple6).coin_amount;
    _coins = make<CoinEffect>(need(_stage, "node_object/panel_coin_range"), maxCoins);
    addChild(_coins);
    if (lottery()->isFever()) setFeverLights(true);
    gotoStartFrameAndPause("show");  // hidden until show()
    return true;
}

void CSSlotScene::initMachine() {
    _body = addPart<CSSlotBody>(this, need(_stage, "node_slot_body"));
    _body->onShowResult = [this](Result result, ReelStop lastStop) { onShowSlotResult(result, lastStop); };
    _body->onStart = [this] { updateUltraFeverBtn(); };
    _body->getAutoStopSwitch()->onSwitched = [this] { updateUltraFeverBtn(); };
    _body->onOutOfGames = [this] { onOutOfGames(); };
}

// The buttons stay hidden until show() plays their animations.
void CSSlotScene::initButtons() {
    _returnButton = addPart<CSBtnReturn>(this, need(_stage, "header/node_btn_Return"));
    _returnButton->onTap = [this] { onTapReturn(); };
    _returnButton->gotoStartFrameAndPause("in");
    _cameraButton = addPart<CSBtnCamera>(this, need(_stage, "header/node_btn_camera"));
    _cameraButton->onTap = [this] { onTapCamera(); };
    _cameraButton->gotoStartFrameAndPause("in");
    _ultraFeverButton = addPart<CSBtnUltraFever>(this, need(_stage, "node_btn_UltraFever"));
    _ultraFeverButton->onTap = [this] { onTapUltraFever(); };
    _ultraFeverButton->gotoStartFrameAndPause("show");
}

// The host, a character beside the machine, reacts to the results of the games.
void CSSlotScene::initHost() {
    const CasinoCharaEntity host = casino()->getCasinoCharaInfo();
    _host = make<OutlineRealChara>(StoryCharaSeqDTO(host.chara_id, host.clothes_id));
    _host->takePoseFrom(host);
    _hostFrame = addPart<SimpleCsb>(this, need(_stage, "slot_base_chara_node/slot_base_chara"), "slot_chara.csb");
    // The node is searched in the frame, as the stage has a node of the same name.
    need(_hostFrame->getCsb(), "slot_base_chara_node")->addChild(_host);
    _hostFrame->gotoEndFrameAndPause("center");
}

// ---- Entering and leaving ----

void CSSlotScene::show() {
    playAnimation("show", [this] {
        _returnButton->playAnimation("in");
        _cameraButton->playAnimation("in");
        _ultraFeverButton->playAnimation("show");
    });
    _body->show();
    updateUltraFeverBtn();
}

void CSSlotScene::hide() {
    playAnimation("hide");
    _body->playAnimation("hide");
}

void CSSlotScene::onExit() {
    _coins->stopEffect();
    BaseCsb::onExit();
}

void CSSlotScene::updateUltraFeverBtn() {
    const bool isPlaying = casino()->isAnyReelRotating() || _body->isInAutoPlay();
    _ultraFeverButton->disableToggleUltraFeverButton(/*isLocked=*/isPlaying);
}

// ---- Results ----

// Called after each game. `lastStop` tells whether the game has begun or ended a fever.
void CSSlotScene::onShowSlotResult(Result result, ReelStop lastStop) {
    playCharaAnim(result);
    if (lastStop == ReelStop::FeverEnded) finishFever();
    _coins->playEffect(SlotLotteryService::getPicType(result));  // lets coins rain after a win
    if (lastStop == ReelStop::FeverBegan) {
        showFever(FeverType::Fever);
    } else {
        const bool isAdDue = casino()->countGameTowardsAd();  // a game that begins a fever does not count
        if (isAdDue) onAdIsDue();
    }
    updateUltraFeverBtn();
}

void CSSlotScene::playCharaAnim(Result result) {
    auto reaction = casino()->getHostReaction(result);
    if (!reaction) return;
    _host->takePoseFrom(*reaction);
    sounds()->playVoice(reaction->voice);
}

// ---- Fevers ----

void CSSlotScene::startUltraFever() {
    const bool isStarted = casino()->startUltraFever();
    if (!isStarted) return;
    sounds()->playEffect(Sound::feverStart);
    showFever(FeverType::UltraFever);
}

void CSSlotScene::showFever(FeverType type) {
    setFeverLights(true);
    _body->onStartFever(type);
    sounds()->playBackgroundMusicAtOnce(Sound::feverMusic);
}

void CSSlotScene::finishFever() {
    setFeverLights(false);
    _body->onFinishFever();
    sounds()->playBackgroundMusicAtOnce(Sound::casinoMusic);
}

// During a fever, lights flash around the slot machine, and the rest of the hall is darker. Also called when the player
// comes back to the machine during a fever.
void CSSlotScene::setFeverLights(bool isOn) {
    for (const char* particles : {"//particle_beam", "//particle_light_02", "//particle_coin", "//particle_coin_2"})
        need(getCsb(), particles)->setVisible(isOn);
    _ultraFeverButton->setNodeVisible(!isOn);  // during a fever, no other one can begin
    if (isOn)
        _darkness->playAnimation("show", [this] { _darkness->loopAnimation("wait"); });
    else
        _darkness->playAnimation("hide");
}

// ---- No games are left ----

// Called when the player has no games left. The host steps aside, to make room for a speech balloon: it offers more
// games for tickets, or says that the casino has closed.
void CSSlotScene::onOutOfGames() {
    _hostFrame->playAnimation("left", [this] {
        if (casino()->isInCasinoTerm())
            showPopupSlotPromo();
        else
            showClosingBalloon();
    });
    updateUltraFeverBtn();  // enables the button, which is locked during a game
}

// The host offers more games for tickets, until the player buys some or the casino closes.
void CSSlotScene::showPopupSlotPromo() {
    _promotion = make<CSPopupSlotPromotion>();
    _promotion->onCannotBuy = [this] { onCannotBuyGames(); };
    _promotion->onBought = [this] {
        _promotion = nullptr;
        _hostFrame->playAnimation("center");
        _body->releaseSlotUse();  // lets the machine react to taps again
    };
    need(_stage, "node_slot_SpeechBalloon")->addChild(_promotion);
    _promotion->show();
}

// The casino may have closed while the offer was on the screen.
void CSSlotScene::onCannotBuyGames() {
    const bool isCasinoOpen = casino()->isInCasinoTerm();
    if (isCasinoOpen) {
        onTooFewTickets();  // the offer stays open, so that the player can get tickets and tap it again
    } else {
        _promotion->hide([this] { showClosingBalloon(); });
        _promotion = nullptr;
    }
}

void CSSlotScene::showClosingBalloon() {
    auto* balloon = make<SimpleCsb>("casino_SpeechBalloon.csb");
    need<Text>(balloon->getCsb(), "slot_SpeechBalloon_BG/Text_01")
        ->setText(casino()->getCasinoCharaInfo().finish_casino_term_text);
    need(_stage, "node_slot_SpeechBalloon")->addChild(balloon);
    balloon->playAnimation("show", [balloon] { balloon->loopAnimation("wait"); });
}

// ---- For developers ----

// For developers: a button that makes the next game begin a fever, and the number of games lost in a row.
void CSSlotScene::addDebugBtn() {
    constexpr float height = 70;
    auto* strip = make<DebugStrip>(height);
    strip->addEntry("次回フィーバー発動", DebugStrip::Left, height / 2, [] { debug().forceNextFever = true; });
    Text* misses = strip->addEntry("", DebugStrip::Right, height / 2);
    schedule(misses, "update", [misses](float) {
        misses->setText("連続失敗回数: " + std::to_string(casino()->playerCasino.slot_nope_count_streak));
    });
    addChild(strip, topmost);
}
