// CasinoService: the medal exchange.
#include "DataModel/Casino/PlayerCasinoStoryEntity.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Rows.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/TimeUtil.h"
#include <algorithm>
#include <map>

// How many of each offer the player can still buy, by offer id. Follows new master data that raises the limit.
static std::map<int, PlayerCasinoExchangeItemEntity> stocks(const std::vector<CasinoExchangeItemEntity>& offers) {
    auto read = [] {
        std::map<int, PlayerCasinoExchangeItemEntity> stocks;
        for (const auto& stock : allRows<PlayerCasinoExchangeItemEntity>())
            stocks.emplace(stock.casino_exchange_item_id, stock);
        return stocks;
    };
    auto known = read();
    Transaction together;
    for (const CasinoExchangeItemEntity& offer : offers) {
        PlayerCasinoExchangeItemEntity& stock = known[offer.id];
        if (stock.exchanged_count < 0)
            stock.exchanged_count = std::max(offer.available_count - stock.available_count_left, 0);
        stock.casino_exchange_item_id = offer.id;
        stock.available_count_left = std::max(offer.available_count - stock.exchanged_count, 0);
        stock.has_expired = stock.available_count_left == 0;
        PlayerDAO<PlayerCasinoExchangeItemEntity>::getInstance()->put(stock);
    }
    together.commit();
    return read();
}

static CasinoExchangeItemDTO describe(const CasinoExchangeItemEntity& offer,
                                      const PlayerCasinoExchangeItemEntity& stock) {
    CasinoExchangeItemDTO line;
    auto item = ZutaUtils::DataUtil::getBonusItem(offer);
    static_cast<CommonItemDTO&>(line) = item;
    line.exchangeItem = offer;
    line.playerExchangeItem = stock;
    // Story 1 is the introduction, so episodes count from story 2.
    line.itemName = offer.item_type == GoodsCode::story
                        ? "ep." + std::to_string(offer.param - 1) + " " + offer.story_title
                        : item.displayName;
    return line;
}

std::vector<CasinoExchangeItemDTO> CasinoService::getExchangeItemList() {
    auto offers = allRows<CasinoExchangeItemEntity>();
    auto left = stocks(offers);
    std::erase_if(offers, [&left, now = PWUtils::TimeUtil::getNow()](const CasinoExchangeItemEntity& offer) {
        // Drop offers that are sold out for good; one with an end date stays listed until then.
        bool isForGood = offer.unlock_e_date.empty() && offer.unlock_e_time.empty();
        return (left[offer.id].has_expired && isForGood) || !game()->isUnlockedCommon(offer, now);
    });
    std::ranges::stable_sort(offers, {}, &CasinoExchangeItemEntity::display_order);
    std::vector<CasinoExchangeItemDTO> list;
    for (const CasinoExchangeItemEntity& offer : offers)
        if (auto line = describe(offer, left[offer.id]); !line.itemName.empty()) list.push_back(line);
    return list;
}

bool CasinoService::isOwned(const CasinoExchangeItemDTO& line) const {
    const int id = line.exchangeItem.param;
    if (line.exchangeItem.item_type == GoodsCode::story)
        return !rowsWhere<PlayerCasinoStoryEntity>([id](auto& known) { return known.story_id == id; }).empty();
    return line.exchangeItem.item_type == GoodsCode::clothes && game()->_playerClothesMap.has(id);
}

bool CasinoService::canExchange(const CasinoExchangeItemDTO& line) const {
    return line.playerExchangeItem.available_count_left > 0 && playerCasino.medal_count >= line.exchangeItem.price &&
           !isOwned(line) && game()->isUnlockedCommon(line.exchangeItem, PWUtils::TimeUtil::getNow());
}

bool CasinoService::exchangeItem(CasinoExchangeItemDTO& line) {
    const CasinoExchangeItemEntity& offer = line.exchangeItem;
    auto* table = PlayerDAO<PlayerCasinoExchangeItemEntity>::getInstance();
    PlayerCasinoExchangeItemEntity& stock = line.playerExchangeItem;
    if (!table->getEntityDataById(stock.id, stock) || !canExchange(line)) return false;

    Transaction together;
    ++stock.exchanged_count;
    stock.has_expired = --stock.available_count_left == 0;
    table->updateData(stock);
    consumeMedal(offer.price);
    if (offer.item_type == GoodsCode::story)
        earnCasinoStory(offer.param);
    else
        game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::CasinoExchange, offer,
                                         GiftBoxService::getPhrase(GiftBoxService::Phrase::CasinoExchange));
    if (together.commit() != 0) return false;

    api()->requestExchangeItemLog(offer.id, stock.available_count_left, playerCasino.medal_count);
    CommonService::sendEvent("getCasinoItem", std::to_string(offer.id));
    auto isSoldOut = [](const PlayerCasinoExchangeItemEntity& stock) { return stock.available_count_left < 1; };
    if (std::ranges::all_of(allRows<PlayerCasinoExchangeItemEntity>(), isSoldOut))
        CommonService::sendEvent("getCasinoItemComp", "");
    return true;
}
