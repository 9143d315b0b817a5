#include "Csb/DiceBattle/CSDiceBattleWin.h"
#include "GameManager.h"
#include "Module/UI/FittedText.h"
#include "Service/Event/EventService.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Text.h"
#include <algorithm>
#include <cmath>

using namespace engine;

static constexpr const char* sparks[] = {"particle_confetti", "particle_star"};

static float levelOf(const DungeonPartyParameterDTO& party) {
    constexpr float full = 0.9999f;
    const bool isHighestLevel = party.totalExpToNextLevel <= 0;
    if (isHighestLevel) return static_cast<float>(party.level) + full;
    return static_cast<float>(party.level) +
           static_cast<float>(party.anotherExpToNextLevel) / static_cast<float>(party.totalExpToNextLevel);
}

// After a won battle, the screen first shows the event items and the experience from before, and then counts them up.
bool CSDiceBattleWin::init() {
    BaseCsb::init();
    showEarnedItems();
    addAnimatedParts();
    _levelBefore = levelOf(_result.prevPartyParamInfo);
    // A level of 3.5 means level 3 with a half-full experience bar. Some levels take two full bars: there, the party
    // may still have the same level after the battle, but a less full bar. The bar then stays as it was, as it must not
    // run backwards.
    _levelAfter = std::max(levelOf(_result.currPartyParamInfo), _levelBefore);
    showCountUp(/*progress=*/0);
    return true;
}

void CSDiceBattleWin::addAnimatedParts() {
    _itemCounter = addPart<SimpleCsb>(this, need(getCsb(), "node_ui/DG_total_text"), "DG_total_text.csb");
    _itemCounter->loopAnimation("default");
    _nextButton = addPart<SimpleCsb>(this, need(getCsb(), "btn_next"), "DG_btn_next.csb");
    _nextButton->gotoStartFrameAndPause("in");  // hidden at first
    _flash = addPart<SimpleCsb>(this, need(getCsb(), "DG_flash"), "DG_flash.csb");
    for (const char* name : sparks) need<Particles>(getCsb(), name)->stop();
}

void CSDiceBattleWin::showEarnedItems() {
    constexpr float maxWidth = 236;  // the room between the item's picture and the words
    const EventBaseEntity event = events()->getEventInfo(_eventId);
    Node* panel = need(getCsb(), "node_ui");
    std::string earned = std::to_string(_result.earnedItemCount);
    const int bonus = _result.earnedBonusItemCount;
    if (bonus > 0) earned += "(+" + std::to_string(bonus) + ")";
    setFittedText(need<Text>(panel, "text_point"), earned, maxWidth);
    auto* earnedLabel = need<Text>(panel, "label_kakutoku");
    auto* totalUnit = need<Text>(panel, "label_ko");
    auto* itemPicture = need<Sprite>(panel, "ossan");
    // Japanese counts different things with different words: `counter_suffix` is that for the event's items.
    // "獲得" means "earned".
    earnedLabel->setText(event.counter_suffix + "獲得");
    totalUnit->setText(event.counter_suffix);
    itemPicture->setPicture(event.event_item_image);
}

void CSDiceBattleWin::show(std::function<void()> onShown) {
    constexpr int framesUntilSparks = 35;
    fireAfterFrameCount(framesUntilSparks, [this] { startSparks(); });
    _flash->loopAnimation("loop");
    playAnimation("show", [this, onShown = std::move(onShown)] {
        loopAnimation("loop");
        onShown();
    });
}

void CSDiceBattleWin::startSparks() {
    constexpr float endless = -1;
    for (const char* name : sparks) {
        auto* particles = need<Particles>(getCsb(), name);
        particles->setDuration(endless);
        particles->restart();
    }
}

void CSDiceBattleWin::playEarnItemAndExpAnimaton(std::function<void()> onEnded) {
    _onCountEnded = std::move(onEnded);
    _seconds = 0;
    _itemCounter->loopAnimation("hit");
    setUpdating(true);
}

// Called in each frame while the event items are counted up and the experience bar fills. The more levels the party has
// gained, the longer this takes.
void CSDiceBattleWin::update(float seconds) {
    constexpr float levelsPerSecond = 2;
    _seconds += seconds;
    const float duration = (_levelAfter - _levelBefore) / levelsPerSecond;
    const bool hasEnded = _seconds >= duration;
    showCountUp(hasEnded ? 1 : _seconds / duration);
    if (hasEnded) finishCounting();
}

void CSDiceBattleWin::finishCounting() {
    setUpdating(false);
    _itemCounter->loopAnimation("default");
    const auto callback = std::exchange(_onCountEnded, nullptr);
    notify(callback);
}

// Shows one moment of the animation that counts up the event items and fills the experience bar.
void CSDiceBattleWin::showCountUp(float progress) {
    const float level = _levelBefore + (_levelAfter - _levelBefore) * progress;
    const float shareOfNextLevel = level - std::floor(level);
    need<LoadingBar>(getCsb(), "node_ui/progress_exp")->setPercent(shareOfNextLevel * 100);

    const int earned = _result.earnedItemCount + _result.earnedBonusItemCount;
    const int totalBefore = _result.nextTotalItemCount - earned;
    const int countedSoFar = static_cast<int>(earned * static_cast<double>(progress));
    const int total = totalBefore + countedSoFar;
    // "text_total_2" is a copy of the number that grows and fades.
    for (const char* text : {"text_total", "text_total_2"})
        need<Text>(_itemCounter->getCsb(), text)->setText(std::to_string(total));
}

void CSDiceBattleWin::showNextButton() {
    _nextButton->playAnimation("in", [this] { _nextButton->addButton("//btn_next", [this] { onTapNext(); }); });
}
