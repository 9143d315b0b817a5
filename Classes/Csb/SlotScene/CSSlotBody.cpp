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

// Adds the machine's parts. The machine stays hidden until show().
bool CSSlotBody::init() {
    BaseCsb::init();
    _machine = need(getCsb(), "node_body");
    addLights();
    addCounters();
    addPart<SlotInfeedAd>(this, need(_machine, "node_slot_infield"))->getAdInfeed();  // adds an ad on the machine
    updateEarnMedalCount();  // writes the prizes on the machine
    initReels();
    // The player may have left the screen during a game, which now goes on.
    _lamps->loopAnimation(casino()->isAnyReelRotating() ? "effect_loop" : "effect_stop");
    gotoStartFrameAndPause("show");  // hides the machine until show()
    return true;
}

void CSSlotBody::addLights() {
    _lamps = addPart<SimpleCsb>(this, need(_machine, "slot_effect"), "slot_effect.csb");
    _payLineLight = addPart<SimpleCsb>(this, need(_machine, "slot_reel_effect"), "slot_reel_effect.csb");
    _touchToStart = addPart<SimpleCsb>(this, need(_machine, "slot_start"), "slot_start.csb");
    _touchToStart->getCsb()->setVisible(false);
}

// Adds the counters of games and medals, and the text that shows for a moment how many medals a game has won.
void CSSlotBody::addCounters() {
    _gameCounter = addPart<CSSlotCount>(this, need(_machine, "slot_count"));
    _feverGameCounter = addPart<CSSlotFeverCount>(this, need(_machine, "slot_fever_count"));
    _medalCounter = addPart<CSMedalCount>(this, need(_machine, "node_casino_coin"));
    _medalCounter->getAutoStopSwitch()->setVisibleAutoStopSwitch(true);  // the switch is hidden on other screens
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

// Fills in the table of prizes: how many medals the player wins with three equal pictures.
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

// Returns the phase in which the player left the machine: in the middle of a game, before the next game, or after the
// last game.
CSSlotBody::Phase CSSlotBody::getFirstPhase() const {
    if (casino()->isAnyReelRotating()) return Phase::Turning;
    return casino()->isSlotHoldingOn() ? Phase::TouchToStart : Phase::Finishing;
}

// Called when the screen opens. The machine appears in the state in which the player left it.
void CSSlotBody::show() {
    const Phase phase = getFirstPhase();
    if (phase == Phase::TouchToStart) showTouchToStartPanel();
    playAnimation("show", [this, phase] { onShown(phase); });
}

// Called when the machine has appeared. From now on, the machine reacts to taps.
void CSSlotBody::onShown(Phase phase) {
    _phase = phase;
    // If no games are left, the counter disappears, and then the player is offered more games.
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

// Called when the player has bought more games.
void CSSlotBody::releaseSlotUse() {
    _phase = Phase::Ready;
    _gameCounter->updateCountAndVisibility(/*onHidden=*/{});
}

// ---- "Touch to start" appears when the player has not played for some seconds ----

void CSSlotBody::update(float seconds) {
    _secondsUntilNextTap -= seconds;
    showTouchToStartIfIdle(seconds);
}

// Shows "touch to start" when the player has not started a game for five seconds, unless the machine plays by itself.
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

// Called again and again during automatic play. As onTapReel() ignores taps that follow too soon, each call either
// starts a game, stops one reel or does nothing.
void CSSlotBody::autoStopSlot() {
    if (_phase == Phase::TouchToStart) return;
    for (int reel = 0; reel < static_cast<int>(_reels.size()); ++reel) onTapReel(reel);
}

// While the reels turn, a tap stops the tapped reel. While they stand still, a tap starts all three.
void CSSlotBody::onTapReel(int reel) {
    if (_secondsUntilNextTap > 0) return;
    if (_phase == Phase::Turning)
        stopReel(reel);
    else if (_phase == Phase::TouchToStart || _phase == Phase::Ready)
        startSlot();
}

void CSSlotBody::playReelSound() { _reelSound = sounds()->playEffect(Sound::reelsTurning, /*loop=*/true); }

// Starts a game, for a tap or for automatic play.
void CSSlotBody::startSlot() {
    constexpr float secondsToSpeedUp = 0.3f;
    const bool isStarted = casino()->startSlot();
    if (!isStarted) return;  // no games are left
    if (_phase == Phase::TouchToStart) hideTouchToStartPanel();
    _phase = Phase::Turning;
    _secondsUntilNextTap = secondsToSpeedUp;  // ignores taps while the reels speed up
    for (CSSlotReel* reel : _reels) reel->start();
    playReelSound();
    sounds()->playEffect(Sound::lever);
    _lamps->playAnimation("effect_start", [this] { _lamps->loopAnimation("effect_loop"); });
    _gameCounter->updateCount();
    _gameCounter->playAnimation("tilt");
    if (lottery()->isFever()) _feverGameCounter->updateFeverTurnLeft();
    onStart();  // tells the screen that a game has begun
}

// Called for a tap on a reel during a game.
void CSSlotBody::stopReel(int reel) {
    constexpr float secondsBetweenStops = 0.05f;
    // When the first reel stops, this decides the game's result. When the last reel stops, this ends the game.
    const ReelStop stop = casino()->stopReel(reel);
    if (stop == ReelStop::Refused) return;  // the reel stands still already
    _secondsUntilNextTap = secondsBetweenStops;
    // Storing the game's result may have made this frame long. An animation that began now would skip its first
    // pictures, to make up for the time. So the animation begins in the next frame.
    scheduleOnce(_reels[reel], "showStop", [this, reel, stop] { showStop(reel, stop); });
}

void CSSlotBody::showStop(int reel, ReelStop stop) {
    _reels[reel]->initStoppedItem(casino()->getReelInfoList()[reel]);
    _reels[reel]->stop();
    sounds()->playEffect(Sound::reelStop);
    const bool isLastReel = stop != ReelStop::OthersRotating;
    if (isLastReel) showResult(stop);
}

// Called when the last reel has stopped.
void CSSlotBody::showResult(ReelStop lastStop) {
    const bool hasGamesLeft = casino()->isSlotHoldingOn();
    _phase = hasGamesLeft ? Phase::Ready : Phase::Finishing;
    sounds()->stopEffect(_reelSound);
    const Result result = lottery()->result;
    playResultEffect(result);
    // If no games are left, the counter disappears, and then the player is offered more games.
    _gameCounter->updateCountAndVisibility(/*onHidden=*/[this] { offerMoreGamesIfNoneLeft(); });
    const std::int64_t wonMedals = lottery()->getEarnedMedalCount();
    _winText->show(wonMedals);              // shows a text such as "+100" for a moment
    _medalCounter->updateCount(wonMedals);  // the counter runs from the old number of medals to the new one
    onShowResult(result, lastStop);
}

// Called when the counter of games has disappeared after the last game, and when the title of a fever has disappeared.
// Offers more games to the player as soon as neither of the two is shown any more.
void CSSlotBody::offerMoreGamesIfNoneLeft() {
    if (_phase != Phase::Finishing) return;  // the phase Finishing begins after the last game
    const bool isSomethingShown = _feverTitle || _gameCounter->getCsb()->isVisible();
    if (isSomethingShown) return;
    _phase = Phase::OutOfGames;
    onOutOfGames();
}

namespace {
// The lights and the sound that show the result of a game.
struct ResultEffect {
    const char* payLineAnimation;         // the animation in front of the reels
    const char* sound;                    // null for a result without a sound
    const char* lampAnimation = nullptr;  // null: the animation's name comes from the master data
};
}  // namespace

// Returns the effect for three equal pictures on the pay line, and null for all other results.
static const ResultEffect* findResultEffect(SlotLotteryService::Result result) {
    using enum SlotLotteryService::Result;
    // Each row has an animation in front of the reels, a sound (or null), and sometimes an animation of the lamps.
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

// Returns the lamps' animation for a result. For most results with three equal pictures, the master data has an
// animation for the picture.
static std::string getLampAnimation(SlotLotteryService::Result result) {
    const ResultEffect* effect = findResultEffect(result);
    if (!effect) return "effect_nope";
    if (effect->lampAnimation) return effect->lampAnimation;
    const PicType tripledPicture = SlotLotteryService::getPicType(result);
    return casino()->getPictureInfo(tripledPicture).anim_name;
}

// Plays the lights and the sound for the result of a game.
void CSSlotBody::playResultEffect(Result result) {
    _lamps->playAnimation(getLampAnimation(result), [this] { _lamps->loopAnimation("effect_stop"); });
    const ResultEffect* effect = findResultEffect(result);
    if (!effect) return;
    _payLineLight->playAnimation(effect->payLineAnimation);
    if (effect->sound) sounds()->playEffect(effect->sound);
    const bool losesMedals = result == Result::SkullAll;
    if (!losesMedals) playAnimation("tilt");  // makes the whole machine jump
}

// ---- Fevers ----

// Called when a fever has begun, and again when a jackpot during the fever leads to its next stage.
void CSSlotBody::onStartFever(SlotLotteryService::FeverType type) {
    updateEarnMedalCount();  // shows the new prizes, which are higher in an ultra fever
    showReelPictures();      // needed for an ultra fever, which begins with a jackpot although no reel has turned
    const int feverStage = casino()->playerCasino.slot_state;
    if (feverStage <= 1) showFeverTitle(type);  // the later stages have no title
    _feverGameCounter->show();
    _medalCounter->setFeverMode(true);
    if (_phase == Phase::TouchToStart) {  // an ultra fever starts without a tap on the reels
        hideTouchToStartPanel();
        _phase = Phase::Ready;
    }
}

// Shows the title that announces a fever. When the title has gone, offers more games to the player if none are left.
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
