#include "Csb/EventScene/CSEventInfoScene.h"
#include "Csb/DungeonSugorokuScene/CSDungeonInfoRankCommonRow.h"
#include "Csb/DungeonSugorokuScene/CSDungeonRanking.h"
#include "Csb/EventScene/CSEventInfoRankRewardCatalogClothes.h"
#include "Csb/EventScene/CSEventInfoRankRewardCatalogItem.h"
#include "Csb/EventScene/CSEventInfoRankRewardExchange.h"
#include "Csb/EventScene/CSEventInfoRankRewardRow.h"
#include "Csb/EventScene/CSEventInfoTopicRow.h"
#include "Csb/EventScene/CSPopupExchangeClothes.h"
#include "Csb/EventScene/CSPopupExchangeFurniture.h"
#include "Csb/EventScene/ExchangeGrid.h"
#include "GameManager.h"
#include "Module/UI/SimpleCsb.h"
#include "Service/Event/EventService.h"
#include "Utils/MasterUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

// The page of an event: a panel with the player's rank, and below it the list of rewards. An event with floors is a
// dungeon, whose panel also shows the party's strength.
bool CSEventInfoScene::init() {
    EventPage::init();
    if (events()->kindOf(_eventId).hasFloors)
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
    updateRank();
}

void CSEventInfoScene::setTab(ListType type) {
    while (_list->count() > 1) _list->removeItem(1);  // all but the first row, `_ranking`, which has the tabs
    if (type == ListType::ItemReward) {
        _ranking->setItemTab();
        _list->append(make<CSEventInfoTopicRow>(_eventId));
        addItemRewards();
    } else {
        _ranking->setRankTab();
        // The dolls and clothes cost tickets, which older versions sometimes lost. Then the player gets them back here.
        events()->recoverDollTicketIfNeeded(_eventId);
        addDollsAndClothes();
        addRankRewards();
    }
}

void CSEventInfoScene::addDollsAndClothes() {
    if (events()->isEventMapOpen(_eventId))
        addExchangePreview();  // the clothes and dolls are only sold after the event
    else
        addExchangeOffers();
}

void CSEventInfoScene::addRankRewards() {
    for (const EventRankRewardEntity& reward : events()->getEventRankRewardList(_eventId))
        _list->append(make<CSEventInfoRankRewardRow>(reward));
}

Node* CSEventInfoScene::addPlainRow(std::string layout) {
    auto* row = make<SimpleCsb>(std::move(layout));
    _list->append(row);
    return row->getCsb();
}

void CSEventInfoScene::addExchangePreview() {
    _list->append(make<CSEventInfoRankRewardCatalogClothes>(_eventId));
    _list->append(make<CSEventInfoRankRewardCatalogItem>(_eventId));
    addExchangePeriod();
    addPlainRow("shop_gacha_list3_6.csb");  // a line between the catalogue and the rewards
}

// While an event is open, tells the player when its dolls will be sold: for some days after the event or, if the event
// opens again and again, on the days when it is closed. If neither is known, the row stays empty.
void CSEventInfoScene::addExchangePeriod() {
    Node* row = addPlainRow("eve_list_11.csb");
    auto* period = need<Text>(row, "Text_01");
    const std::optional<std::int64_t> days = events()->dolls.getExchangeDaysAfterEvent(_eventId);
    const bool isRecurring = PWUtils::MasterUtil::isRecurring(events()->getEventInfo(_eventId));
    if (days)  // "The dolls can be exchanged for ... days after the event."
        period->setText("※ぬいぐるみ引き換え期間はイベント終了後" + std::to_string(*days) + "日間です。");
    // Without a number of days, the layout's own text stays, which is only true of a recurring event: "on the days when
    // this event is closed".
    const bool hasPeriod = days || isRecurring;
    period->setVisible(hasPeriod);
}

// After the event, the player can buy clothes and dolls for the tickets that a good rank has brought.
void CSEventInfoScene::addExchangeOffers() {
    _list->append(make<CSEventInfoRankRewardExchange>(_eventId));
    const bool hasClothes = !events()->getEventExchangeClothesList(_eventId).empty();
    if (hasClothes) {
        addExchangeTitle("着替え引き換え");  // "Exchange for clothes"
        _list->append(ExchangeGrid::createClothesGrid(_eventId, [this](const EventExchangeClothesDTO& offer) {
            showExchangePopup(make<CSPopupExchangeClothes>(offer));
        }));
    }
    addExchangeTitle("ぬいぐるみ引き換え");  // "Exchange for dolls"
    _list->append(ExchangeGrid::createDollGrid(_eventId, [this](const EventExchangeItemDTO& offer) {
        showExchangePopup(make<CSPopupExchangeFurniture>(offer));
    }));
}

void CSEventInfoScene::addExchangeTitle(const char* title) {
    Node* row = addPlainRow("eve_list2_2.csb");
    need<Text>(row, "Text_03")->setText(title);
}

void CSEventInfoScene::showExchangePopup(BasePopup* popup) {
    popup->setName("exchange_popup_name");
    openPopup(this, popup);
}
