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

// The event's board may have asked for the rank before, and earned the reward.
void CSEventRanking::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen(GameEvent::rankRewardEarned, [this] { post(whileAlive(this, [this] { showResult(); })); });
    _isResultShown = false;
    showResult();
}

void CSEventRanking::describeItems(Node* plate, int eventId) {
    EventBaseEntity event = events()->getEventInfo(eventId);
    need<Sprite>(plate, "eve_item")->setPicture(event.event_item_image);
    need<Text>(plate, "node_eve_rank_item/Text_item")->setText(event.eve_item_name);
    need<Text>(plate, "node_eve_rank_item/Text")->setText(event.counter_suffix);
    const bool isRunning = events()->isRunning(eventId);  // else the furniture helps another event
    const std::string bonus = isRunning ? events()->getAddItemCountFactorString() : "";
    need<Text>(plate, "Text_03")->setText(bonus.empty() ? "なし" : "+" + bonus + "%");
}

void CSEventRanking::updateParameter() { describeItems(getCsb(), _eventId); }

void CSEventRanking::updateUserName(const std::string& name) { need<Text>(getCsb(), "Text_01")->setText(name); }

void CSEventRanking::updateRank() {
    events()->getRank(_eventId, whileAlive(this, [this](const EventService::RankingList& place) {
                          post(whileAlive(this, [this, place] { showRank(place); }));
                      }));
}

void CSEventRanking::showRank(const EventService::RankingList& place) {
    updateUserName(place.name);
    need<Text>(getCsb(), "node_eve_rank_item/Text_01")->setText(commaFormat(place.score));
    bool isCollecting = events()->isRankingCollecting(_eventId);
    need<Text>(getCsb(), "Text_02")->setText(isCollecting ? "現在集計中" : commaFormat(place.rank));
    need(getCsb(), "Text_rank")->setVisible(!isCollecting);
}

// An older phone's place may be paid while this one's is still being told.
void CSEventRanking::showResult() {
    if (_isResultShown) return;
    auto reward = events()->ranking.takeRankReward(_eventId);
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
