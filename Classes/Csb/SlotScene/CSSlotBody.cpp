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
    _effect = addPart<SimpleCsb>(this, need(_machine, "slot_effect"), "slot_effect.csb");
    _reelEffect = addPart<SimpleCsb>(this, need(_machine, "slot_reel_effect"), "slot_reel_effect.csb");
    _touchToStart = addPart<SimpleCsb>(this, need(_machine, "slot_start"), "slot_start.csb");
    _touchToStart->getCsb()->setVisible(false);
    _games = addPart<CSSlotCount>(this, need(_machine, "slot_count"));
    _feverTurns = addPart<CSSlotFeverCount>(this, need(_machine, "slot_fever_count"));
    _medals = addPart<CSMedalCount>(this, need(_machine, "node_casino_coin"));
    _medals->getAutoStopSwitch()->setVisibleAutoStopSwitch(true);
    _won = addPart<CSSlotCoinText>(this, need(getCsb(), "node_slot_coin_text"));
    addPart<SlotInfeedAd>(this, need(_machine, "node_slot_infield"))->getAdInfeed();
    updateEarnMedalCount();
    initReels();
    _effect->playAnimation(casino()->isRotatingSlot() ? "effect_loop" : "effect_stop", true);
    gotoStartFrameAndPause("show");
    return true;
}

// Reels that were turning when the player left the screen start turning again.
void CSSlotBody::initReels() {
    const auto& reels = casino()->getReelInfoList();
    for (int i = 0; i < static_cast<int>(reels.size()); ++i) {
        _reels[i] = addPart<CSSlotReel>(this, need(_machine, "slot_counter_" + std::to_string(i)));
        if (reels[i].isRotating) _reels[i]->keepTurning();
        need<Widget>(_machine, "touch_" + std::to_string(i))->onTouch([this, i](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Began) onTapReel(i);
        });
    }
    showPictures();
}

void CSSlotBody::showPictures() {
    for (std::size_t i = 0; i < _reels.size(); ++i) _reels[i]->initStoppedItem(casino()->getReelInfoList()[i]);
}

// Shows what three in a row bring: the jackpot, the skulls, and the six characters from the best down.
void CSSlotBody::updateEarnMedalCount() {
    need<Text>(_machine, "Text_666")->setText(std::to_string(lottery()->getPrize(Result::Hit666)));
    need<Text>(_machine, "Text_skull")->setText(std::to_string(lottery()->getPrize(Result::SkullAll)));
    int place = 0;
    for (Result hit : lottery()->getTravellerHitsByPrize()) {
        const std::string number = std::to_string(++place);
        const std::string picture = std::to_string(static_cast<int>(SlotLotteryService::getPicType(hit)));
        need<Text>(_machine, "Text_C0" + number)->setText(std::to_string(lottery()->getPrize(hit)));
        need<Sprite>(_machine, "slot_comp_C0" + number)->setPicture("images/slot_comp_C0" + picture + ".png");
    }
}

// ---- Entering and leaving ----

void CSSlotBody::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    setUpdating(true);
    listen(GameEvent::updateYen, [this] { _medals->updateCount(0); });  // some may come out of the gift box
    if (casino()->isRotatingSlot()) playReelSound();
}

void CSSlotBody::show() {
    const Phase next = casino()->isRotatingSlot()    ? Phase::Turning
                       : casino()->isSlotHoldingOn() ? Phase::Asking
                                                     : Phase::Finishing;
    if (next == Phase::Asking) showTouchToStartPanel();
    playAnimation("show", false, [this, next] {
        _phase = next;
        _games->updateCountAndVisibility([this] { finish(); });
        if (!lottery()->isFever()) return;
        _feverTurns->show();
        _medals->setFeverMode(true);
    });
}

void CSSlotBody::onExit() {
    sounds()->stopEffect(_sound);
    BaseCsb::onExit();
}

void CSSlotBody::releaseSlotUse() {
    _phase = Phase::Ready;
    _games->updateCountAndVisibility({});
}

// ---- After a while without a game, the machine asks for a tap ----

void CSSlotBody::update(float seconds) {
    constexpr float patience = 5;
    _untilNextTap -= seconds;
    _idle = _phase == Phase::Ready && !casino()->playerCasino.is_auto_stop_slot ? _idle + seconds : 0;
    if (_idle < patience) return;
    _phase = Phase::Asking;
    showTouchToStartPanel();
}

void CSSlotBody::showTouchToStartPanel() {
    _touchToStart->getCsb()->setVisible(true);
    _touchToStart->playAnimation("show", false, [this] { _touchToStart->playAnimation("loop", true); });
}

void CSSlotBody::stopAsking() {
    if (_phase != Phase::Asking) return;
    _phase = Phase::Ready;
    _touchToStart->playAnimation("hide", false, [this] { _touchToStart->getCsb()->setVisible(false); });
}

// ---- A game ----

bool CSSlotBody::isPlayingByItself() const {
    return casino()->playerCasino.is_auto_stop_slot && (_phase == Phase::Ready || _phase == Phase::Turning);
}

void CSSlotBody::autoStopSlot() {
    if (_phase == Phase::Asking) return;
    for (int reel = 0; reel < static_cast<int>(_reels.size()); ++reel) onTapReel(reel);
}

void CSSlotBody::onTapReel(int reel) {
    if (_untilNextTap > 0) return;
    if (_phase == Phase::Turning)
        stopReel(reel);
    else if (_phase == Phase::Asking || _phase == Phase::Ready)
        startSlot();
}

void CSSlotBody::playReelSound() { _sound = sounds()->playEffect(Sound::reelsTurning, true); }

void CSSlotBody::startSlot() {
    if (!casino()->startSlot()) return;
    stopAsking();
    _phase = Phase::Turning;
    _untilNextTap = 0.3f;
    for (CSSlotReel* reel : _reels) reel->start();
    playReelSound();
    sounds()->playEffect(Sound::lever);
    _effect->playAnimation("effect_start", false, [this] { _effect->playAnimation("effect_loop", true); });
    _games->updateCount();
    _games->playAnimation("tilt");
    if (lottery()->isFever()) _feverTurns->updateFeverTurnLeft();
    onStart();
}

void CSSlotBody::stopReel(int reel) {
    const ReelStop stop = casino()->stopReel(reel);
    if (stop == ReelStop::Refused) return;
    _untilNextTap = 0.05f;
    // Storing the result may have delayed this frame, so the animations start in the next one.
    scheduleOnce(_reels[reel], "showStop", [this, reel, stop] {
        _reels[reel]->initStoppedItem(casino()->getReelInfoList()[reel]);
        _reels[reel]->stop();
        sounds()->playEffect(Sound::reelStop);
        if (stop != ReelStop::OthersTurn) showResult(stop);
    });
}

void CSSlotBody::showResult(ReelStop end) {
    const Result result = lottery()->result;
    _phase = casino()->isSlotHoldingOn() ? Phase::Ready : Phase::Finishing;
    sounds()->stopEffect(_sound);
    playResultEffect(result);
    if (SlotLotteryService::isHitResult(result)) playAnimation("tilt");
    _games->updateCountAndVisibility([this] { finish(); });
    _won->show(lottery()->getEarnedMedalCount());
    _medals->updateCount(lottery()->getEarnedMedalCount());
    onShowResult(result, end);
}

// Called when the counter of games has gone, and when a fever's word has.
void CSSlotBody::finish() {
    if (_phase != Phase::Finishing || _burst || _games->getCsb()->isVisible()) return;
    _phase = Phase::OutOfGames;
    onOutOfGames();
}

void CSSlotBody::playResultEffect(Result result) {
    struct Effect {
        const char *line, *sound;
        const char* lamps = nullptr;  // null: the default for the picture
    };
    static const std::map<Result, Effect> effects{{Result::Hit1, {"hit_effect_1", Sound::smallWin}},
                                                  {Result::Hit2, {"hit_effect_2", Sound::smallWin}},
                                                  {Result::Hit3, {"hit_effect_3", Sound::goodWin}},
                                                  {Result::Hit4, {"hit_effect_3", Sound::goodWin}},
                                                  {Result::Hit5, {"hit_effect_3", Sound::greatWin}},
                                                  {Result::Hit6, {"hit_effect_3", Sound::greatWin}},
                                                  {Result::Event, {"hit_effect_4", Sound::greatWin}},
                                                  {Result::Hit666, {"hit_effect_0", Sound::feverStart, "effect_hit_0"}},
                                                  {Result::SkullAll, {"hit_effect_7", nullptr, "effect_hit_7"}}};

    auto calmDown = [this] { _effect->playAnimation("effect_stop", true); };
    auto found = effects.find(result);
    if (found == effects.end()) return _effect->playAnimation("effect_nope", false, calmDown);
    const auto& [line, sound, lamps] = found->second;
    _effect->playAnimation(lamps ? lamps : casino()->getPictureInfo(SlotLotteryService::getPicType(result)).anim_name,
                           false, calmDown);
    _reelEffect->playAnimation(line);
    if (sound) sounds()->playEffect(sound);
}

// ---- Fevers ----

void CSSlotBody::onStartFever(SlotLotteryService::FeverType type) {
    updateEarnMedalCount();
    showPictures();
    constexpr int firstStage = 1;
    if (casino()->playerCasino.slot_state <= firstStage) {
        _burst = make<CSSlotFever>(type);
        need(_machine, "slot_fever")->addChild(_burst);
        _burst->startFeverEffect([this] {
            _burst = nullptr;
            finish();
        });
    }
    _feverTurns->show();
    _medals->setFeverMode(true);
    stopAsking();
}

void CSSlotBody::onFinishFever() {
    playAnimation("slot_default");
    for (CSSlotReel* reel : _reels) reel->playAnimation("reel_default");
    _feverTurns->playAnimation("hide");
    _medals->setFeverMode(false);
    updateEarnMedalCount();
}
