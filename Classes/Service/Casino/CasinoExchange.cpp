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

// By the offer's id: how many the player can still buy.
using Stocks = std::map<int, PlayerCasinoExchangeItemEntity>;

static Stocks readStocks() {
    Stocks stocks;
    for (const PlayerCasinoExchangeItemEntity& stock : allRows<PlayerCasinoExchangeItemEntity>())
        stocks.emplace(stock.casino_exchange_item_id, stock);
    return stocks;
}

// New master data may add offers, or change how many of one can be bought.
static void updateStocks(const std::vector<CasinoExchangeItemEntity>& offers) {
    Stocks stocks = readStocks();
    Transaction together;
    for (const CasinoExchangeItemEntity& offer : offers) {
        PlayerCasinoExchangeItemEntity& stock = stocks[offer.id];
        const bool isOfOlderVersion = stock.exchanged_count < 0;  // which only stored how many were left
        if (isOfOlderVersion) stock.exchanged_count = std::max(offer.available_count - stock.available_count_left, 0);
        stock.casino_exchange_item_id = offer.id;
        stock.available_count_left = std::max(offer.available_count - stock.exchanged_count, 0);
        stock.has_expired = stock.available_count_left == 0;
        PlayerDAO<PlayerCasinoExchangeItemEntity>::getInstance()->put(stock);
    }
    together.commit();
}

static CasinoExchangeItemDTO describe(const CasinoExchangeItemEntity& offer,
                                      const PlayerCasinoExchangeItemEntity& stock) {
    const BonusItemDTO item = ZutaUtils::DataUtil::getBonusItem(offer);
    CasinoExchangeItemDTO line;
    static_cast<CommonItemDTO&>(line) = item;
    line.exchangeItem = offer;
    line.playerExchangeItem = stock;
    line.itemName = item.displayName;
    if (offer.item_type == GoodsCode::story) {
        const int episode = offer.param - 1;  // story 1 is the introduction
        line.itemName = "ep." + std::to_string(episode) + " " + offer.story_title;
    }
    return line;
}

std::vector<CasinoExchangeItemDTO> CasinoService::getExchangeItemList() {
    auto offers = allRows<CasinoExchangeItemEntity>();
    updateStocks(offers);
    Stocks stocks = readStocks();
    std::erase_if(offers, [&stocks, now = PWUtils::TimeUtil::getNow()](const CasinoExchangeItemEntity& offer) {
        if (!game()->isUnlockedCommon(offer, now)) return true;
        const bool isSoldOut = stocks[offer.id].has_expired;
        const bool hasEnd = !offer.unlock_e_date.empty() || !offer.unlock_e_time.empty();
        return isSoldOut && !hasEnd;  // an offer with an end stays in the list until then
    });
    std::ranges::stable_sort(offers, {}, &CasinoExchangeItemEntity::display_order);

    std::vector<CasinoExchangeItemDTO> list;
    for (const CasinoExchangeItemEntity& offer : offers) {
        const CasinoExchangeItemDTO line = describe(offer, stocks[offer.id]);
        const bool isKnownItem = !line.itemName.empty();  // not one that only a newer app has
        if (isKnownItem) list.push_back(line);
    }
    return list;
}

bool CasinoService::isOwned(const CasinoExchangeItemDTO& line) const {
    const int itemId = line.exchangeItem.param;
    if (line.exchangeItem.item_type == GoodsCode::story)
        return std::ranges::count(allRows<PlayerCasinoStoryEntity>(), itemId, &PlayerCasinoStoryEntity::story_id) > 0;
    return line.exchangeItem.item_type == GoodsCode::clothes && game()->_playerClothesMap.has(itemId);
}

bool CasinoService::canExchange(const CasinoExchangeItemDTO& line) const {
    const bool isInStock = line.playerExchangeItem.available_count_left > 0;
    const bool canPay = playerCasino.medal_count >= line.exchangeItem.price;
    return isInStock && canPay && !isOwned(line) &&
           game()->isUnlockedCommon(line.exchangeItem, PWUtils::TimeUtil::getNow());
}

bool CasinoService::exchangeItem(CasinoExchangeItemDTO& line) {
    const CasinoExchangeItemEntity& offer = line.exchangeItem;
    PlayerCasinoExchangeItemEntity& stock = line.playerExchangeItem;
    auto* stockTable = PlayerDAO<PlayerCasinoExchangeItemEntity>::getInstance();
    const bool isStockUpdated = stockTable->getEntityDataById(stock.id, stock);  // the screen may have an older one
    if (!isStockUpdated || !canExchange(line)) return false;

    Transaction together;
    ++stock.exchanged_count;
    --stock.available_count_left;
    stock.has_expired = stock.available_count_left == 0;
    stockTable->updateData(stock);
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
