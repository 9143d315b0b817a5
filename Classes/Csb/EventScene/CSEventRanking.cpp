#include "Csb/EventScene/CSEventRanking.h"
#include "Csb/EventScene/CSPopupEventResult.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;
using PWUtils::StringUtil::commaFormat;

bool CSEventRanking::init() {
    BaseCsb::init();
    addButton("//btn_rename", [] { dispatchEvent(GameEvent::showPopupRename); });
    updateParameter();
    playAnimation("wait", true);
    return true;
}

void CSEventRanking::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::rankRewardEarned, [this] { post(whileAlive(this, [this] { showResult(); })); });
    _isResultShown = false;
    showResult();  // the reward may have been earned before, when the event's board requested the rank
}

void CSEventRanking::describeItems(Node* plate, int eventId) {
    EventBaseEntity event = events()->getEventInfo(eventId);
    need<Sprite>(plate, "eve_item")->setPicture(event.event_item_image);
    need<Text>(plate, "node_eve_rank_item/Text_item")->setText(event.eve_item_name);
    need<Text>(plate, "node_eve_rank_item/Text")->setText(event.counter_suffix);
    const bool isRunning = events()->isRunning(eventId);  // the rooms' furniture helps only the event that is running
    const std::string bonus = isRunning ? events()->getAddItemCountFactorString() : "";
    need<Text>(plate, "Text_03")->setText(bonus.empty() ? "なし" : "+" + bonus + "%");
}

void CSEventRanking::updateParameter() { describeItems(getCsb(), _eventId); }

void CSEventRanking::updateUserName(const std::string& name) { need<Text>(getCsb(), "Text_01")->setText(name); }

void CSEventRanking::updateRank() {
    auto showInNextFrame = [this](const EventService::RankingList& entry) {
        post(whileAlive(this, [this, entry] { showRank(entry); }));
    };
    events()->getRank(_eventId, whileAlive(this, showInNextFrame));
}

void CSEventRanking::showRank(const EventService::RankingList& entry) {
    updateUserName(entry.name);
    need<Text>(getCsb(), "node_eve_rank_item/Text_01")->setText(commaFormat(entry.score));
    const bool isFinal = !events()->isRankingCollecting(_eventId);
    need<Text>(getCsb(), "Text_02")->setText(isFinal ? commaFormat(entry.rank) : "現在集計中");
    need(getCsb(), "Text_rank")->setVisible(isFinal);
}

// Shows each new reward once. There may be two, when the player has changed phones: one for each phone's rank. So this
// looks for another one when the popup closes.
void CSEventRanking::showResult() {
    if (_isResultShown) return;
    const auto reward = events()->ranking.popNewRankReward(_eventId);
    if (!reward) return;
    sounds()->playEffect(Sound::reward);
    auto* popup = make<CSPopupEventResult>(*reward);
    popup->onClosed = [this] {
        _isResultShown = false;
        showResult();
    };
    _isResultShown = true;
    openPopup(this, popup);
}
