#include "Csb/SlotScene/CSSlotBody.h"
#include "Csb/SlotScene/CSSlotCoinText.h"
#include "Csb/SlotScene/CSSlotCount.h"
#include "Csb/SlotScene/CSSlotFever.h"
#include "Csb/SlotScene/CSSlotFeverCount.h"
#include "Element/Ad/SlotInfeedAd.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

// ---- Building ----

bool CSSlotBody::init() {
    BaseCsb::init();
    _machine = need(getCsb(), "node_body");
    addLights();
    addCounters();
    addPart<SlotInfeedAd>(this, need(_machine, "node_slot_infield"))->getAdInfeed();  // loads the ad on the machine
    updateEarnMedalCount();  // writes on the machine how many medals each picture wins
    initReels();
    // The player may have left the screen during a game, which now goes on.
    _lamps->loopAnimation(casino()->isAnyReelRotating() ? "effect_loop" : "effect_stop");
    gotoStartFrameAndPause("show");  // hidden until show()
    return true;
}

void CSSlotBody::addLights() {
    _lamps = addPart<SimpleCsb>(this, need(_machine, "slot_effect"), "slot_effect.csb");
    _payLineLight = addPart<SimpleCsb>(this, need(_machine, "slot_reel_effect"), "slot_reel_effect.csb");
    _touchToStart = addPart<SimpleCsb>(this, need(_machine, "slot_start"), "slot_start.csb");
    _touchToStart->getCsb()->setVisible(false);
}

void CSSlotBody::addCounters() {
    _gameCounter = addPart<CSSlotCount>(this, need(_machine, "slot_count"));
    _feverGameCounter = addPart<CSSlotFeverCount>(this, need(_machine, "slot_fever_count"));
    _medalCounter = addPart<CSMedalCount>(this, need(_machine, "node_casino_coin"));
    _medalCounter->getAutoStopSwitch()->setVisibleAutoStopSwitch(true);
    _winText = addPart<CSSlotCoinText>(this, need(getCsb(), "node_slot_coin_text"));
}

void CSSlotBody::initReels() {
    const auto& reels = casino()->getReelInfoList();
    for (int i = 0; i < static_cast<int>(reels.size()); ++i) {
        _reels[i] = addPart<CSSlotReel>(this, need(_machine, "slot_counter_" + std::to_string(i)));
        if (reels[i].isRotating) _reels[i]->turnAtFullSpeed();  // the player had left the screen during a game
        need<Widget>(_machine, "touch_" + std::to_string(i))->setTouchFunction([this, i](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Began) onTapReel(i);
        });
    }
    showReelPictures();
}

void CSSlotBody::showReelPictures() {
    for (std::size_t i = 0; i < _reels.size(); ++i) _reels[i]->initStoppedItem(casino()->getReelInfoList()[i]);
}

// Fills in the table on the machine that tells how many medals the player wins with three equal pictures.
void CSSlotBody::updateEarnMedalCount() {
    need<Text>(_machine, "Text_666")->setText(std::to_string(lottery()->getPrize(Result::Hit666)));
    need<Text>(_machine, "Text_skull")->setText(std::to_string(lottery()->getPrize(Result::SkullAll)));
    int row = 0;
    for (Result hit : lottery()->getTripleCharaResults()) {  // the six characters, sorted by their prizes
        ++row;
        const std::string rowNumber = std::to_string(row);
        auto* prize = need<Text>(_machine, "Text_C0" + rowNumber);
        auto* picture = need<Sprite>(_machine, "slot_comp_C0" + rowNumber);
        const int charaNumber = static_cast<int>(SlotLotteryService::getPicType(hit));
        prize->setText(std::to_string(lottery()->getPrize(hit)));
        picture->setPicture("images/slot_comp_C0" + std::to_string(charaNumber) + ".png");
    }
}

// ---- Entering and leaving ----

void CSSlotBody::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    setUpdating(true);
    if (casino()->isAnyReelRotating()) playReelSound();
}

CSSlotBody::Phase CSSlotBody::getFirstPhase() const {
    if (casino()->isAnyReelRotating()) return Phase::Turning;
    return casino()->isSlotHoldingOn() ? Phase::TouchToStart : Phase::Finishing;
}

void CSSlotBody::show() {
    const Phase phase = getFirstPhase();
    if (phase == Phase::TouchToStart) showTouchToStartPanel();
    playAnimation("show", [this, phase] { onShown(phase); });
}

// Called when the machine has slid onto the screen. Until now, its phase was Entering, in which it ignores taps. Now it
// goes on in the phase in which the player left it.
void CSSlotBody::onShown(Phase phase) {
    _phase = phase;
    // Shows how many games are left. If there are none, the counter disappears, and then the player is offered more.
    _gameCounter->updateCountAndVisibility(/*onHidden=*/[this] { offerMoreGamesIfNoneLeft(); });
    if (lottery()->isFever()) {
        _feverGameCounter->show();
        _medalCounter->setFeverMode(true);
    }
}

void CSSlotBody::onExit() {
    sounds()->stopEffect(_reelSound);
    BaseCsb::onExit();
}

void CSSlotBody::releaseSlotUse() {
    _phase = Phase::Ready;
    _gameCounter->updateCountAndVisibility(/*onHidden=*/{});
}

// ---- "Touch to start" appears when the player has not played for some seconds ----

void CSSlotBody::update(float seconds) {
    _secondsUntilNextTap -= seconds;
    showTouchToStartIfIdle(seconds);
}

void CSSlotBody::showTouchToStartIfIdle(float secondsSinceLastCall) {
    constexpr float maxIdleSeconds = 5;
    const bool isIdle = _phase == Phase::Ready && !casino()->playerCasino.is_auto_stop_slot;
    _idleSeconds = isIdle ? _idleSeconds + secondsSinceLastCall : 0;
    if (_idleSeconds < maxIdleSeconds) return;
    _phase = Phase::TouchToStart;
    showTouchToStartPanel();
}

void CSSlotBody::showTouchToStartPanel() {
    _touchToStart->getCsb()->setVisible(true);
    _touchToStart->playAnimation("show", [this] { _touchToStart->loopAnimation("loop"); });
}

void CSSlotBody::hideTouchToStartPanel() {
    _touchToStart->playAnimation("hide", [this] { _touchToStart->getCsb()->setVisible(false); });
}

// ---- A game ----

bool CSSlotBody::isInAutoPlay() const {
    return casino()->playerCasino.is_auto_stop_slot && (_phase == Phase::Ready || _phase == Phase::Turning);
}

// Each call starts a game, stops one reel or, too soon after the last one, does nothing.
void CSSlotBody::autoStopSlot() {
    if (_phase == Phase::TouchToStart) return;
    for (int reel = 0; reel < static_cast<int>(_reels.size()); ++reel) onTapReel(reel);
}

void CSSlotBody::onTapReel(int reel) {
    if (_secondsUntilNextTap > 0) return;
    if (_phase == Phase::Turning)
        stopReel(reel);
    else if (_phase == Phase::TouchToStart || _phase == Phase::Ready)
        startSlot();
}

void CSSlotBody::playReelSound() { _reelSound = sounds()->playEffect(Sound::reelsTurning, /*loop=*/true); }

void CSSlotBody::startSlot() {
    constexpr float secondsToSpeedUp = 0.3f;
    const bool isStarted = casino()->startSlot();
    if (!isStarted) return;  // no games are left
    if (_phase == Phase::TouchToStart) hideTouchToStartPanel();
    _phase = Phase::Turning;
    _secondsUntilNextTap = secondsToSpeedUp;  // ignores taps until then
    for (CSSlotReel* reel : _reels) reel->start();
    playReelSound();
    sounds()->playEffect(Sound::lever);
    _lamps->playAnimation("effect_start", [this] { _lamps->loopAnimation("effect_loop"); });
    _gameCounter->updateCount();
    _gameCounter->playAnimation("tilt");
    if (lottery()->isFever()) _feverGameCounter->updateFeverTurnLeft();
    onStart();
}

void CSSlotBody::stopReel(int reel) {
    constexpr float secondsBetweenStops = 0.05f;
    // The first stop decides the game's result, the last one ends the game.
    const ReelStop stop = casino()->stopReel(reel);
    if (stop == ReelStop::Refused) return;  // this reel stands still already
    _secondsUntilNextTap = secondsBetweenStops;
    // The animation starts in the next frame. Storing the result may have made this frame long, and the animation would
    // skip its first pictures.
    scheduleOnce(_reels[reel], "showStop", [this, reel, stop] { showStop(reel, stop); });
}

void CSSlotBody::showStop(int reel, ReelStop stop) {
    _reels[reel]->initStoppedItem(casino()->getReelInfoList()[reel]);
    _reels[reel]->stop();
    sounds()->playEffect(Sound::reelStop);
    const bool isLastReel = stop != ReelStop::OthersRotating;
    if (isLastReel) showResult(stop);
}

// Called when the last reel has stopped: the player sees what the game has won. `lastStop` is GameOver, FeverEnded or,
// if a fever has begun or reached its next stage, FeverBegan.
void CSSlotBody::showResult(ReelStop lastStop) {
    const bool hasGamesLeft = casino()->isSlotHoldingOn();
    _phase = hasGamesLeft ? Phase::Ready : Phase::Finishing;
    sounds()->stopEffect(_reelSound);
    const Result result = lottery()->result;
    playResultEffect(result);
    // If the player has no games left, their counter disappears, and only then the player is offered more.
    _gameCounter->updateCountAndVisibility(/*onHidden=*/[this] { offerMoreGamesIfNoneLeft(); });
    const std::int64_t wonMedals = lottery()->getEarnedMedalCount();
    _winText->show(wonMedals);
    _medalCounter->updateCount(wonMedals);
    onShowResult(result, lastStop);  // the host beside the machine reacts, and the lights of a fever go on or off
}

void CSSlotBody::offerMoreGamesIfNoneLeft() {
    if (_phase != Phase::Finishing) return;
    const bool isSomethingShown = _feverTitle || _gameCounter->getCsb()->isVisible();
    if (isSomethingShown) return;
    _phase = Phase::OutOfGames;
    onOutOfGames();
}

namespace {
struct ResultEffect {
    const char* payLineAnimation;
    const char* sound;                    // may be null
    const char* lampAnimation = nullptr;  // null: the animation's name comes from the master data
};
}  // namespace

// Null unless the pay line shows three equal pictures.
static const ResultEffect* findResultEffect(SlotLotteryService::Result result) {
    using enum SlotLotteryService::Result;
    // The animation of the pay line, the sound and, in some rows, the animation of the lamps.
    static const std::map<SlotLotteryService::Result, ResultEffect> effects{
        {Hit1, {"hit_effect_1", Sound::smallWin}},
        {Hit2, {"hit_effect_2", Sound::smallWin}},
        {Hit3, {"hit_effect_3", Sound::goodWin}},
        {Hit4, {"hit_effect_3", Sound::goodWin}},
        {Hit5, {"hit_effect_3", Sound::greatWin}},
        {Hit6, {"hit_effect_3", Sound::greatWin}},
        {Event, {"hit_effect_4", Sound::greatWin}},
        {Hit666, {"hit_effect_0", Sound::feverStart, "effect_hit_0"}},
        {SkullAll, {"hit_effect_7", nullptr, "effect_hit_7"}}};
    const auto row = effects.find(result);
    return row != effects.end() ? &row->second : nullptr;
}

static std::string getLampAnimation(SlotLotteryService::Result result) {
    const ResultEffect* effect = findResultEffect(result);
    if (!effect) return "effect_nope";
    if (effect->lampAnimation) return effect->lampAnimation;
    const PicType tripledPicture = SlotLotteryService::getPicType(result);
    return casino()->getPictureInfo(tripledPicture).anim_name;
}

// Plays the lights and the sound after a game. Only three equal pictures have an `effect`. They also make the machine
// jump, except skulls, which cost medals.
void CSSlotBody::playResultEffect(Result result) {
    _lamps->playAnimation(getLampAnimation(result), [this] { _lamps->loopAnimation("effect_stop"); });
    const ResultEffect* effect = findResultEffect(result);
    if (!effect) return;
    _payLineLight->playAnimation(effect->payLineAnimation);
    if (effect->sound) sounds()->playEffect(effect->sound);
    const bool losesMedals = result == Result::SkullAll;
    if (!losesMedals) playAnimation("tilt");
}

// ---- Fevers ----

// A fever is a number of games with better odds. This is called in three cases: a jackpot has begun a fever, another
// jackpot has led the fever to its next stage, or the player has used a ticket for an ultra fever.
void CSSlotBody::onStartFever(SlotLotteryService::FeverType type) {
    updateEarnMedalCount();  // in an ultra fever, the prizes on the machine are higher
    showReelPictures();      // an ultra fever puts a jackpot on the reels, although none has turned
    const int feverStage = casino()->playerCasino.slot_state;
    if (feverStage <= 1) showFeverTitle(type);  // not for the next stage of a fever
    _feverGameCounter->show();
    _medalCounter->setFeverMode(true);
    if (_phase == Phase::TouchToStart) {  // an ultra fever starts without a tap on the reels
        hideTouchToStartPanel();
        _phase = Phase::Ready;
    }
}

// Announces a fever. It may have begun with the player's last game: then more games are offered when the title has
// gone.
void CSSlotBody::showFeverTitle(SlotLotteryService::FeverType type) {
    _feverTitle = make<CSSlotFever>(type);
    need(_machine, "slot_fever")->addChild(_feverTitle);
    _feverTitle->startFeverEffect([this] {
        _feverTitle = nullptr;
        offerMoreGamesIfNoneLeft();
    });
}

void CSSlotBody::onFinishFever() {
    playAnimation("slot_default");
    for (CSSlotReel* reel : _reels) reel->playAnimation("reel_default");
    _feverGameCounter->playAnimation("hide");
    _medalCounter->setFeverMode(false);
    updateEarnMedalCount();
}
