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
    loopAnimation("wait");
    return true;
}

void CSEventRanking::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    auto showRewardInNextFrame = [this] { post(whileAlive(this, [this] { showResult(); })); };
    listen(GameEvent::rankRewardEarned, showRewardInNextFrame);
    _isRankRewardOpen = false;
    showResult();  // the player may have earned the reward before this page opened
}

void showEventItem(Node* panel, int eventId) {
    const EventBaseEntity event = events()->getEventInfo(eventId);
    need<Sprite>(panel, "eve_item")->setPicture(event.event_item_image);
    auto* itemName = need<Text>(panel, "node_eve_rank_item/Text_item");
    auto* unit = need<Text>(panel, "node_eve_rank_item/Text");
    itemName->setText(event.eve_item_name);
    unit->setText(event.counter_suffix);

    // Some furniture in the player's rooms brings more event items, but only while the event runs.
    const bool hasBonus = events()->isRunning(eventId);
    const std::string percent = hasBonus ? events()->getAddItemCountFactorString() : "";
    auto* bonus = need<Text>(panel, "Text_03");
    bonus->setText(percent.empty() ? "なし" : "+" + percent + "%");  // "なし": none
}

void CSEventRanking::updateParameter() { showEventItem(getCsb(), _eventId); }

void CSEventRanking::updateUserName(const std::string& name) { need<Text>(getCsb(), "Text_01")->setText(name); }

void CSEventRanking::updateRank() {
    auto showInNextFrame = [this](const EventService::RankingList& entry) {
        post(whileAlive(this, [this, entry] { showRank(entry); }));
    };
    events()->getRank(_eventId, whileAlive(this, showInNextFrame));
}

// `entry`: the player's own, as the ranking service has sent it.
void CSEventRanking::showRank(const EventService::RankingList& entry) {
    updateUserName(entry.name);
    auto* itemCount = need<Text>(getCsb(), "node_eve_rank_item/Text_01");
    itemCount->setText(commaFormat(entry.score));
    const bool isBeingCounted = events()->isRankingCollecting(_eventId);
    auto* rank = need<Text>(getCsb(), "Text_02");
    Node* unit = need(getCsb(), "Text_rank");
    rank->setText(isBeingCounted ? "現在集計中" : commaFormat(entry.rank));
    unit->setVisible(!isBeingCounted);
}

// After the event, a popup shows the player's reward for the final rank, but only once.
void CSEventRanking::showResult() {
    if (_isRankRewardOpen) return;
    const auto reward = events()->ranking.popNewRankReward(_eventId);
    if (!reward) return;
    _isRankRewardOpen = true;
    sounds()->playEffect(Sound::reward);
    auto* popup = make<CSPopupEventResult>(*reward);
    popup->onClosed = [this] { onRankRewardClosed(); };
    openPopup(this, popup);
}

// Another reward may follow: there can be one for the rank on each of the player's phones.
void CSEventRanking::onRankRewardClosed() {
    _isRankRewardOpen = false;
    showResult();
}
