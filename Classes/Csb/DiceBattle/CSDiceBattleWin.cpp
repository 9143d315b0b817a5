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

// The highest level has no next one, and its bar is full.
static float levelsOf(const DungeonPartyParameterDTO& party) {
    if (party.totalExpToNextLevel <= 0) return static_cast<float>(party.level) + 0.9999f;
    return static_cast<float>(party.level) +
           static_cast<float>(party.anotherExpToNextLevel) / static_cast<float>(party.totalExpToNextLevel);
}

bool CSDiceBattleWin::init() {
    BaseCsb::init();
    EventBaseEntity event = events()->getEventInfo(_eventId);
    Node* panel = need(getCsb(), "node_ui");
    constexpr float room = 236;  // between the item's picture and the words
    std::string earned = std::to_string(_result.earnedItemCount);
    if (_result.earnedBonusItemCount >= 1) earned += "(+" + std::to_string(_result.earnedBonusItemCount) + ")";
    setFittedText(need<Text>(panel, "text_point"), earned, room);
    need<Text>(panel, "label_kakutoku")->setText(event.counter_suffix + "獲得");
    need<Text>(panel, "label_ko")->setText(event.counter_suffix);
    need<Sprite>(panel, "ossan")->setPicture(event.event_item_image);

    _total = addPart<SimpleCsb>(this, need(panel, "DG_total_text"), "DG_total_text.csb");
    _total->playAnimation("default", true);
    _next = addPart<SimpleCsb>(this, need(getCsb(), "btn_next"), "DG_btn_next.csb");
    _next->gotoStartFrameAndPause("in");
    _flash = addPart<SimpleCsb>(this, need(getCsb(), "DG_flash"), "DG_flash.csb");
    for (const char* name : sparks) need<Particles>(getCsb(), name)->stop();
    _from = levelsOf(_result.prevPartyParamInfo);
    _to = std::max(levelsOf(_result.currPartyParamInfo), _from);
    showProgress(0);
    return true;
}

void CSDiceBattleWin::show(Ended shown) {
    constexpr int untilSparks = 35;
    constexpr float endless = -1;
    fireAfterFrameCount(untilSparks, [this] {
        for (const char* name : sparks) {
            auto* particles = need<Particles>(getCsb(), name);
            particles->setDuration(endless);
            particles->restart();
        }
    });
    _flash->playAnimation("loop", true);
    playAnimation("show", false, [this, shown = std::move(shown)] {
        playAnimation("loop", true);
        shown();
    });
}

void CSDiceBattleWin::playEarnItemAndExpAnimaton(Ended ended) {
    _counted = std::move(ended);
    _seconds = 0;
    _total->playAnimation("hit", true);
    setUpdating(true);
}

void CSDiceBattleWin::update(float seconds) {
    constexpr float levelsPerSecond = 2;
    _seconds += seconds;
    const float length = (_to - _from) / levelsPerSecond, share = _seconds < length ? _seconds / length : 1;
    showProgress(share);
    if (share < 1) return;
    setUpdating(false);
    _total->playAnimation("default", true);
    notify(std::exchange(_counted, {}));
}

void CSDiceBattleWin::showProgress(float share) {
    float levels = _from + (_to - _from) * share;
    need<LoadingBar>(getCsb(), "node_ui/progress_exp")->setPercent((levels - std::floor(levels)) * 100);
    int earned = _result.earnedItemCount + _result.earnedBonusItemCount;
    int total = _result.nextTotalItemCount - earned + static_cast<int>(earned * static_cast<double>(share));
    for (const char* text : {"text_total", "text_total_2"})
        need<Text>(_total->getCsb(), text)->setText(std::to_string(total));
}

void CSDiceBattleWin::showNextButton() {
    _next->playAnimation("in", false, [this] { _next->addButton("//btn_next", [this] { onTapNext(); }); });
}
