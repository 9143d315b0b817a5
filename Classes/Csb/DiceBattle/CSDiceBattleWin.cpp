#include "Csb/DiceBattle/CSDiceBattleWin.h"
#include "GameManager.h"
#include "Service/EventService.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Text.h"
#include <algorithm>
#include <cmath>

using namespace engine;

// The highest level has no next one, and its bar is full.
static float levelsOf(const DungeonPartyParameterDTO& party) {
    if (party.totalExpToNextLevel <= 0) return static_cast<float>(party.level) + 0.9999f;
    return static_cast<float>(party.level) +
           static_cast<float>(party.anotherExpToNextLevel) / static_cast<float>(party.totalExpToNextLevel);
}

bool CSDiceBattleWin::init() {
    BaseCsb::init();
    EventBaseEntity event = GameManager::getInstance()->getEventSvc()->getEventInfo(_eventId);
    Node* panel = need(getCsb(), "node_ui");
    std::string earned = std::to_string(_result.earnedItemCount);
    if (_result.earnedBonusItemCount >= 1) earned += "(+" + std::to_string(_result.earnedBonusItemCount) + ")";
    need<Text>(panel, "text_point")->setText(earned);
    need<Text>(panel, "label_kakutoku")->setText(event.eve_item_name + "獲得");
    need<Text>(panel, "label_ko")->setText(event.counter_suffix);
    need<Sprite>(panel, "ossan")->setPicture(event.event_item_image);

    _total = addPart<SimpleCsb>(this, need(panel, "DG_total_text"), "DG_total_text.csb");
    _total->playAnimation("default", true);
    _next = addPart<SimpleCsb>(this, need(getCsb(), "btn_next"), "DG_btn_next.csb");
    _next->gotoStartFrameAndPause("in");
    _from = levelsOf(_result.prevPartyParamInfo);
    _to = std::max(levelsOf(_result.currPartyParamInfo), _from);
    showProgress(0);
    return true;
}

void CSDiceBattleWin::show(Ended shown) {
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
    constexpr float levelsPerSecond = 2, shortest = 0.5f;
    _seconds += seconds;
    float share = std::min(_seconds / std::max((_to - _from) / levelsPerSecond, shortest), 1.f);
    showProgress(share);
    if (share < 1) return;
    setUpdating(false);
    _total->playAnimation("default", true);
    if (auto counted = std::exchange(_counted, {})) counted();
}

void CSDiceBattleWin::showProgress(float share) {
    float levels = _from + (_to - _from) * share;
    need<LoadingBar>(getCsb(), "node_ui/progress_exp")->setPercent((levels - std::floor(levels)) * 100);
    int earned = _result.earnedItemCount + _result.earnedBonusItemCount;
    int total = _result.nextTotalItemCount - earned + static_cast<int>(static_cast<float>(earned) * share);
    need<Text>(_total->getCsb(), "text_total")->setText(std::to_string(total));
}

void CSDiceBattleWin::showNextButton() {
    _next->playAnimation("in", false, [this] { addButton(0, _next->getCsb(), "btn_next", [this] { onTapNext(); }); });
}
