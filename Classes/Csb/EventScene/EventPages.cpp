#include "Csb/EventScene/EventPages.h"
#include "Csb/Common/CSPopupSelect.h"
#include "Csb/DungeonSugorokuScene/CSDungeonRanking.h"
#include "Csb/EventScene/EventExchangeRows.h"
#include "Csb/EventScene/EventRewardRows.h"
#include "Csb/EventScene/ExchangePopups.h"
#include "Csb/InteriorScene/CSPopupInterior.h"
#include "DataModel/ReceiptInfoEntity.h"
#include "DataModel/Rows.h"
#include "Service/DungeonService.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;
using PWUtils::StringUtil::getColorFromString;

static EventService* events() { return GameManager::getInstance()->getEventSvc(); }

// ---- All events ----

bool EventPage::init() {
    BaseCsb::init();
    _list = need<ListView>(getCsb(), "ListView");
    initHeader();
    addButton(0, getCsb(), "//btn_Return", [this] { onTapBackBtn(); });
    addButton(1, getCsb(), "//btn_rule", [this] { onTapRuleBtn(); });
    return true;
}

void EventPage::initHeader() {
    EventBaseEntity event = events()->getEventInfo(_eventId);
    need<Sprite>(getCsb(), "header/eve_banner")->setPicture("banner_l/" + event.banner_image);
    Node* header = need(getCsb(), "header");
    if (!event.banner_background_color.empty())
        need<Panel>(header, "day_BG")->setBackground(getColorFromString(event.banner_background_color));

    auto *title = need<Text>(header, "node_eve_Day/Text_01"), *term = need<Text>(header, "node_eve_Day/Text_02");
    for (auto [text, color] : {std::pair{title, event.banner_title_color}, {term, event.banner_term_color}}) {
        text->setTextColor(getColorFromString(color));
        text->setOutline(getColorFromString(event.banner_outline_color), text->outlineWidth());
    }
    auto show = [title, term](const char* what, const CommonUnlockEntity& schedule) {
        title->setText(what);
        bool hasEnd = !schedule.unlock_e_date.empty();
        term->setText(hasEnd ? schedule.unlock_e_date + " " + schedule.unlock_e_time + "まで" : "");
    };
    auto isOpen = [now = PWUtils::TimeUtil::getNow()](const CommonUnlockEntity& schedule) {
        return GameManager::getInstance()->isUnlockedCommon(schedule, now);
    };
    auto receipt = rowById<ReceiptInfoEntity>(_eventId);
    if (isOpen(event))
        show("イベント開催中", event);
    else if (receipt && isOpen(*receipt) && !events()->isMiniEvent(_eventId))
        show("報酬受け取り", *receipt);
}

void EventPage::addItemRewards() {
    auto rewards = events()->getEventItemRewardList(_eventId);
    int count = events()->getPlayerEventInfo(_eventId).item_count;
    auto add = [this, &rewards, count](bool isReceived) {
        for (const EventItemRewardDTO& reward : rewards) {
            if ((reward.reward.reward_score <= count) != isReceived) continue;
            auto* row = make<CSEventInfoItemRewardRow>(reward, isReceived);
            row->onTapItem = [this](const MakeOverItemDTO& item) {
                auto* popup = make<CSPopupInterior>(item, true);
                addChild(popup);
                popup->show();
            };
            row->onTapStory = [this](int story) { askForStory(story); };
            _list->append(row);
        }
    };
    add(false);
    if (std::ranges::any_of(rewards, [=](auto& reward) { return reward.reward.reward_score <= count; })) {
        auto* divider = make<SimpleCsb>("eve_list_10.csb");
        divider->setSize(divider->getSize());
        _list->append(divider);
    }
    add(true);
}

void EventPage::askForStory(int story) {
    auto* question = make<CSPopupSelect>("ストーリーを再生しますか？");
    question->onTapYes = [this, story] { onEventStory(story); };
    addChild(question);
    question->show();
}

bool CSEventMiniInfoScene::init() {
    EventPage::init();
    addItemRewards();
    return true;
}

// ---- Events with a ranking ----

bool CSEventInfoScene::init() {
    EventPage::init();
    if (GameManager::getInstance()->getDungeonSvc()->isDungeonMapMode(_eventId))
        _ranking = make<CSDungeonInfoRankCommonRow>(_eventId);
    else
        _ranking = make<CSEventInfoRankCommonRow>(_eventId);
    _ranking->onTapItemTab = [this] { setTab(ListType::ItemReward); };
    _ranking->onTapRankTab = [this] { setTab(ListType::RankReward); };
    _list->append(_ranking);
    setTab(ListType::ItemReward);
    return true;
}

void CSEventInfoScene::onEnterTransitionDidFinish() {
    EventPage::onEnterTransitionDidFinish();
    _ranking->getRanking()->updateRank();
}

void CSEventInfoScene::setTab(ListType type) {
    while (_list->count() > 1) _list->removeItem(1);
    if (type == ListType::ItemReward) {
        _ranking->setItemTab();
        addTopic();
        addItemRewards();
    } else {
        _ranking->setRankTab();
        events()->recoverDollTicketIfNeeded(_eventId);
        addRankRewards();
    }
}

// What the items are, and how many of them it takes for the last piece of furniture.
void CSEventInfoScene::addTopic() {
    EventBaseEntity event = events()->getEventInfo(_eventId);
    std::int64_t count = 0;
    for (const EventItemRewardDTO& reward : events()->getEventItemRewardList(_eventId))
        if (reward.reward.item_type == "F") count = std::max(count, reward.reward.reward_score);
    auto* topic = make<SimpleCsb>("eve_list_9_2.csb");
    topic->setSize(topic->getSize());
    need<Panel>(topic->getCsb(), "Clipping")->setBackgroundPicture(event.event_topic_image);
    Node* goal = need(topic->getCsb(), "node_eve_com_point");
    need<Sprite>(goal, "eve_item")->setPicture(event.event_item_image);
    need<Text>(goal, "Text_01")->setText(event.eve_item_name);
    need<Text>(goal, "Text_02")->setText(std::to_string(count) + event.counter_suffix);
    _list->append(topic);
}

void CSEventInfoScene::addRankRewards() {
    if (events()->isEventMapOpen(_eventId))
        addCatalog();
    else
        addExchange();
    for (const EventRankRewardEntity& reward : events()->getEventRankRewardList(_eventId))
        _list->append(make<CSEventInfoRankRewardRow>(reward));
}

void CSEventInfoScene::addCatalog() {
    _list->append(make<CSEventInfoRankRewardCatalogClothes>(_eventId));
    _list->append(make<CSEventInfoRankRewardCatalogItem>(_eventId));
    if (Node* term = makeExchangeTermRow(_eventId)) _list->append(term);
}

void CSEventInfoScene::addExchange() {
    auto addHead = [this](const char* title) {
        auto* head = make<SimpleCsb>("eve_list2_2.csb");
        head->setSize(head->getSize());
        need<Text>(head->getCsb(), "Text_03")->setText(title);
        _list->append(head);
    };
    _list->append(make<CSEventInfoRankRewardExchange>(_eventId));
    if (!events()->getEventExchangeClothesList(_eventId).empty()) {
        addHead("着替え引き換え");
        _list->append(
            makeClothesGrid(_eventId, [this](auto& offer) { showExchangePopup<CSPopupExchangeClothes>(offer); }));
    }
    addHead("ぬいぐるみ引き換え");
    _list->append(
        makeFurnitureGrid(_eventId, [this](auto& offer) { showExchangePopup<CSPopupExchangeFurniture>(offer); }));
}

template <class Popup, class Offer> void CSEventInfoScene::showExchangePopup(const Offer& offer) {
    constexpr const char* name = "exchange_popup_name";
    if (child(name)) return;
    auto* popup = make<Popup>(offer);
    addChild(popup, topmost, name);
    popup->show();
}
