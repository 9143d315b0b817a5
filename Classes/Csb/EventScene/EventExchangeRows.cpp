#include "Csb/EventScene/EventExchangeRows.h"
#include "Csb/Common/CSMakeOverItem.h"
#include "DataModel/ReceiptInfoEntity.h"
#include "DataModel/Rows.h"
#include "Element/Room/RMGimmickSample.h"
#include "Element/Sugoroku/SGChara.h"
#include "Module/UI/TableViewWick.h"
#include "Service/EventService.h"
#include "Utils/MasterUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

static EventService* events() { return GameManager::getInstance()->getEventSvc(); }

static void showRankingList() { dispatchEvent("EVENT_CUSTOM_SHOW_POPUP_RANKING_LIST"); }

static void write(BaseCsb* row, const std::string& title, const std::string& description) {
    row->setSize(row->getSize());
    need<Text>(row->getCsb(), "Text_01")->setText(title);
    need<Text>(row->getCsb(), "Text_02")->setText(description);
}

// ---- While the event runs ----

bool CSEventInfoRankRewardCatalogClothes::init() {
    BaseCsb::init();
    EventBaseEntity event = events()->getEventInfo(_eventId);
    write(this, event.all_exchange_clothes_title, event.all_exchange_clothes_desc);
    addButton(0, getCsb(), "//btn_ranking", showRankingList);
    int place = 0;
    for (const EventExchangeClothesDTO& offer : events()->getEventExchangeClothesList(_eventId)) {
        Node* stand = find(getCsb(), "node_chara_0" + std::to_string(++place));
        if (!stand || !offer.clothes.id) continue;
        auto* wearer = make<SGChara>(CharaType(offer.clothes.chara_id - 1), offer.clothes.id);
        wearer->hideShadow();
        wearer->setScale(0.65f);
        stand->addChild(wearer);
    }
    return true;
}

bool CSEventInfoRankRewardCatalogItem::init() {
    BaseCsb::init();
    EventBaseEntity event = events()->getEventInfo(_eventId);
    write(this, event.all_exchange_title, event.all_exchange_desc);
    int place = 0;
    for (const EventExchangeItemDTO& offer : events()->getEventExchangeFurnitureList(_eventId))
        if (Node* stand = find(getCsb(), "node_eve_doll_0" + std::to_string(++place)))
            stand->addChild(
                make<RMGimmickSample>(offer.furnitureL.furniture, stand->size(), RMGimmickSample::Gravity::Bottom));
    return true;
}

Node* makeExchangeTermRow(int eventId) {
    constexpr long day = 24 * 60 * 60;
    std::string eventEnd = events()->getEventInfo(eventId).unlock_e_date,
                exchangeEnd = rowById<ReceiptInfoEntity>(eventId).value_or(ReceiptInfoEntity()).unlock_e_date;
    if (eventEnd.empty() || exchangeEnd.empty()) return nullptr;
    using PWUtils::MasterUtil::parceDate;
    auto* row = make<SimpleCsb>("eve_list_11.csb");
    row->setSize(row->getSize());
    need<Text>(row->getCsb(), "Text_01")
        ->setText("※ぬいぐるみ引き換え期間はイベント終了後" +
                  std::to_string((parceDate(exchangeEnd) - parceDate(eventEnd)) / day) + "日間です。");
    return row;
}

// ---- Afterwards ----

bool CSEventInfoRankRewardExchange::init() {
    BaseCsb::init();
    setSize(getSize());
    need<Sprite>(getCsb(), "ticket")->setPicture(events()->getEventInfo(_eventId).exchange_ticket_image);
    need<Text>(getCsb(), "Text_02")->setText(events()->getDollExchangeLimitTerm(_eventId));
    addButton(0, getCsb(), "//btn_ranking", showRankingList);
    updateTicketCount();
    return true;
}

void CSEventInfoRankRewardExchange::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_UPDATE_DOLL_TICKET_COUNT", [this](void*) { updateTicketCount(); });
}

void CSEventInfoRankRewardExchange::updateTicketCount() {
    need<Text>(getCsb(), "Text_01")->setText(std::to_string(events()->getPlayerEventInfo(_eventId).doll_ticket_count));
}

template <class Offer, class Fill>
static Widget* makeGrid(int eventId, const std::vector<Offer>& offers, std::function<void(const Offer&)> selected,
                        Fill fill) {
    constexpr float width = 640, margin = 10, side = 20;
    constexpr Size cellSize{180, 212};
    const std::string plate = events()->getEventInfo(eventId).exchange_ticket_line_image;
    auto* grid = make<TableViewWick>();
    grid->rowMargin = grid->columnMargin = margin;
    grid->setSize({width, 0});
    float beside = (width - 3 * cellSize.width - 2 * margin) / 2;
    grid->setMargin(side, side, beside, beside);
    for (const Offer& offer : offers) {
        auto* cell = make<CSMakeOverItem>();
        fill(cell, offer);
        cell->gotoStartFrameAndPause("list_01");
        cell->setEventExchangeView(offer.furniture_L_ticket, plate);
        cell->onSelect = [offer, selected](const MakeOverItemDTO&) { selected(offer); };
        cell->setPosition({cellSize.width / 2, cellSize.height / 2});
        auto* frame = make<Panel>();
        frame->setSize(cellSize);
        frame->addChild(cell);
        grid->pushBackCustomItem(frame);
    }
    return grid;
}

Widget* makeClothesGrid(int eventId, std::function<void(const EventExchangeClothesDTO&)> selected) {
    return makeGrid(eventId, events()->getEventExchangeClothesList(eventId), std::move(selected),
                    [](CSMakeOverItem* cell, const EventExchangeClothesDTO& offer) {
                        cell->initUIByType(offer.item_type, 0, {}, offer.clothes);
                    });
}

Widget* makeFurnitureGrid(int eventId, std::function<void(const EventExchangeItemDTO&)> selected) {
    return makeGrid(eventId, events()->getEventExchangeFurnitureList(eventId), std::move(selected),
                    [](CSMakeOverItem* cell, const EventExchangeItemDTO& offer) { cell->setDTO(offer.furnitureS); });
}
