#include "Csb/SlotScene/CSSlotBody.h"
#include "Element/Ad/SlotInfeedAd.h"
#include "GameManager.h"
#include "SoundManager.h"
#include "engine/base/Frame.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

static CasinoService* casino() { return GameManager::getInstance()->getCasinoSvc(); }
static SlotLotteryService* lottery() { return GameManager::getInstance()->getSlotLotterySvc(); }
static const std::string useTimer = "slotEnableDelay", startTimer = "showTouchToStart";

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
    _medals->showSwitch();
    addPart<SlotInfeedAd>(this, need(getCsb(), "node_slot_infield"))->getAdInfeed();
    updateEarnMedalCount();
    initReels();
    _effect->playAnimation("effect_stop", true);
    need(_machine, "slot_fever_count")->setVisible(lottery()->isFever());
    if (lottery()->isFever()) _feverTurns->show();
    return true;
}

// Reels that were turning when the player left turn again.
void CSSlotBody::initReels() {
    auto& reels = casino()->reelInfoList;
    if (reels[0].sidePictures.empty()) casino()->layOutReels();
    for (int i = 0; i < static_cast<int>(reels.size()); ++i) {
        _reels[i] = addPart<CSSlotReel>(this, need(_machine, "slot_counter_" + std::to_string(i)));
        if (reels[i].isRotating) _reels[i]->keepTurning();
        need<Widget>(_machine, "touch_" + std::to_string(i))->onTouch([this, i](Widget*, TouchPhase phase) {
            if (phase == TouchPhase::Began) tapReel(i);
        });
    }
    showPictures();
}

void CSSlotBody::showPictures() {
    for (std::size_t i = 0; i < _reels.size(); ++i) _reels[i]->showPictures(casino()->reelInfoList[i]);
}

// What three in a row bring: the jackpot, and the six travellers from the best one on.
void CSSlotBody::updateEarnMedalCount() {
    float factor = casino()->playerCasino.is_in_ultra_fever ? casino()->getCasinoParam().ultra_fever_factor : 1;
    auto prize = [factor](const PictureEntity& picture) {
        return std::to_string(static_cast<int>(static_cast<float>(picture.medal_count) * factor));
    };
    need<Text>(_machine, "Text_666")->setText(prize(casino()->getPictureInfo(PicType::Triple6)));
    std::vector<std::pair<PicType, PictureEntity>> travellers;
    for (int i = static_cast<int>(PicType::Chara1); i <= static_cast<int>(PicType::Chara6); ++i)
        travellers.emplace_back(PicType(i), casino()->getPictureInfo(PicType(i)));
    std::ranges::stable_sort(travellers, std::greater(), [](auto& each) { return each.second.medal_count; });
    for (std::size_t i = 0; i < travellers.size(); ++i) {
        std::string place = std::to_string(i + 1);
        need<Text>(_machine, "Text_C0" + place)->setText(prize(travellers[i].second));
        need<Sprite>(_machine, "slot_comp_C0" + place)->setPicture(CSSlotReel::pictureOf(travellers[i].first));
    }
}

void CSSlotBody::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    _isUsable = casino()->isSlotHoldingOn() || isSlotWorking();
    if (isSlotWorking()) {
        playReelSound();
        _effect->playAnimation("effect_loop", true);
    } else if (casino()->isSlotHoldingOn()) {
        showTouchToStart();
    } else if (onOutOfGames) {
        onOutOfGames();
    }
}

void CSSlotBody::onExit() {
    SoundManager::getInstance()->stopEffect(_sound);
    BaseCsb::onExit();
}

bool CSSlotBody::isSlotWorking() const { return casino()->isRotatingSlot(); }

bool CSSlotBody::isPlayingByItself() const {
    return casino()->playerCasino.is_auto_stop_slot && casino()->isSlotHoldingOn() &&
           !_touchToStart->getCsb()->isVisible();
}

void CSSlotBody::playReelSound() {
    _sound = SoundManager::getInstance()->playEffect("cebbac20fc187bf7fd68bd8dca604ba9b179dd84.png", true);
}

// ---- After a while without a game, the machine asks for a tap ----

void CSSlotBody::showTouchToStart() {
    _touchToStart->getCsb()->setVisible(true);
    _touchToStart->playAnimation("show", false, [this] { _touchToStart->playAnimation("loop", true); });
}

void CSSlotBody::hideTouchToStart() {
    unschedule(this, startTimer);
    if (_touchToStart->getCsb()->isVisible())
        _touchToStart->playAnimation("hide", false, [this] { _touchToStart->getCsb()->setVisible(false); });
}

// ---- A game ----

void CSSlotBody::tapReel(int reel) {
    if (!_isUsable) return;
    auto& reels = casino()->reelInfoList;
    if (!isSlotWorking()) return startSlot();
    if (!reels[reel].isRotating) return;
    if (std::ranges::all_of(reels, &ReelInfo::isRotating)) {
        lottery()->determineResult();
        casino()->layOutReels();
        showPictures();
    }
    stopReel(reel);
}

void CSSlotBody::autoStopSlot() {
    if (_isCelebrating || _touchToStart->getCsb()->isVisible()) return;
    for (int reel = 0; reel < static_cast<int>(_reels.size()); ++reel) tapReel(reel);
}

void CSSlotBody::startSlot() {
    if (!casino()->decSlotCount()) return;
    constexpr float untilStops = 0.3f;
    hideTouchToStart();
    _isUsable = false;
    scheduleOnce(
        this, useTimer, [this] { _isUsable = true; }, untilStops);
    for (std::size_t i = 0; i < _reels.size(); ++i) {
        casino()->reelInfoList[i].isRotating = true;
        _reels[i]->start();
    }
    SoundManager::getInstance()->playEffect("2943b6a8797e5997ffe60994e51a2e11efb17f0b.png");
    playReelSound();
    _reelEffect->playAnimation("none");
    _effect->playAnimation("effect_start", false, [this] { _effect->playAnimation("effect_loop", true); });
    _games->updateCount();
    _games->playAnimation("tilt");
    if (lottery()->isFever()) _feverTurns->updateFeverTurnLeft();
    if (onStart) onStart();
}

void CSSlotBody::stopReel(int reel) {
    constexpr float untilNext = 0.05f;
    _isUsable = false;
    scheduleOnce(
        this, useTimer, [this] { _isUsable = casino()->isSlotHoldingOn() || isSlotWorking(); }, untilNext);
    _reels[reel]->stop();
    casino()->reelInfoList[reel].isRotating = false;
    SoundManager::getInstance()->playEffect("59afbaf426416d57d6163143e372b4eda8eda754.png");
    if (!isSlotWorking()) showResult();
}

void CSSlotBody::showResult() {
    Result result = lottery()->result;
    casino()->savePlayerCasinoData();
    SoundManager::getInstance()->stopEffect(_sound);

    bool isMiss = result >= Result::NopeAll && result <= Result::Skull2;
    if (isMiss) {
        _effect->playAnimation("effect_nope", false, [this] { _effect->playAnimation("effect_stop", true); });
    } else {
        constexpr float celebration = 1.2f;
        PictureEntity picture = casino()->getPictureInfo(SlotLotteryService::getPicType(result));
        _effect->playAnimation(picture.anim_name, false, [this] { _effect->playAnimation("effect_stop", true); });
        _reelEffect->playAnimation(picture.reel_anim_name);
        if (result != Result::SkullAll) playAnimation("tilt");
        _isCelebrating = true;
        scheduleOnce(
            this, "celebration", [this] { _isCelebrating = false; }, celebration);
    }
    constexpr const char* small = "3ca2b198e413d65b706d7e1488cb05c46c315b8d.png";
    constexpr const char* good = "f90095dc29cbe986cb30bfa5fdffaba73d5822a8.png";
    constexpr const char* great = "39b0067be1967a22dcdb8e76c59c1d664f927906.png";
    static const std::map<Result, const char*> sounds{
        {Result::Hit1, small},  {Result::Hit2, small},
        {Result::Hit3, good},   {Result::Hit4, good},
        {Result::Hit5, great},  {Result::Hit6, great},
        {Result::Event, great}, {Result::Hit666, "afb81a264ea978f0a5a84c519dc102c42730c7a0.png"}};
    if (auto sound = sounds.find(result); sound != sounds.end()) SoundManager::getInstance()->playEffect(sound->second);

    _medals->updateCount(lottery()->getEarnedMedalCount());
    _games->updateCountAndVisibility([this] {
        if (onOutOfGames) onOutOfGames();
    });
    constexpr float patience = 5;
    if (casino()->isSlotHoldingOn())
        scheduleOnce(
            this, startTimer, [this] { showTouchToStart(); }, patience);
    if (onShowResult) onShowResult(result);
}

void CSSlotBody::releaseSlotUse() {
    _isUsable = true;
    _games->updateCountAndVisibility();
    showTouchToStart();
}

// ---- Fevers ----

void CSSlotBody::onStartFever(SlotLotteryService::FeverType type) {
    lottery()->setFeverState(type);
    updateEarnMedalCount();
    if (lottery()->result != Result::Hit666) {
        lottery()->result = Result::Hit666;
        casino()->layOutReels();
        showPictures();
    }
    constexpr int firstStage = 1;
    if (casino()->playerCasino.slot_state <= firstStage) {
        bool isUltra = type == SlotLotteryService::FeverType::UltraFever;
        auto* effect = make<SimpleCsb>(isUltra ? "slot_UltraFever.csb" : "slot_fever.csb");
        need(getCsb(), "slot_fever")->addChild(effect);
        effect->playAnimation("show", false, [effect] { effect->removeFromParent(); });
    }
    need(_machine, "slot_fever_count")->setVisible(true);
    _feverTurns->show();
    hideTouchToStart();
}

void CSSlotBody::onFinishFever() {
    lottery()->setFeverState(SlotLotteryService::FeverType::None);
    _feverTurns->playAnimation("hide");
    updateEarnMedalCount();
}
