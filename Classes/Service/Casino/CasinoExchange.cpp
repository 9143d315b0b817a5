// The part of CasinoService for the exchange, where the player buys items for medals.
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

// How many of each offer the player can still buy, by the offer's id.
using Stocks = std::map<int, PlayerCasinoExchangeItemEntity>;

static Stocks readStocks() {
    Stocks stocks;
    for (const PlayerCasinoExchangeItemEntity& stock : allRows<PlayerCasinoExchangeItemEntity>())
        stocks.emplace(stock.casino_exchange_item_id, stock);
    return stocks;
}

// New master data may have changed the total (available_count).
static void updateStock(PlayerCasinoExchangeItemEntity& stock, const CasinoExchangeItemEntity& offer) {
    const bool isBoughtCountUnknown = stock.exchanged_count < 0;  // older versions only stored how many were left
    if (isBoughtCountUnknown) stock.exchanged_count = std::max(offer.available_count - stock.available_count_left, 0);
    stock.casino_exchange_item_id = offer.id;
    stock.available_count_left = std::max(offer.available_count - stock.exchanged_count, 0);
    stock.has_expired = stock.available_count_left == 0;
}

// Called before the exchange lists its offers. New master data may have added some, or changed how many of each the
// player can buy.
static Stocks updateStocks(const std::vector<CasinoExchangeItemEntity>& offers) {
    Stocks stocks = readStocks();
    Transaction transaction;
    for (const CasinoExchangeItemEntity& offer : offers) {
        PlayerCasinoExchangeItemEntity& stock = stocks[offer.id];  // creates a stock for a new offer
        updateStock(stock, offer);
        PlayerDAO<PlayerCasinoExchangeItemEntity>::getInstance()->put(stock);
    }
    transaction.commit();
    return readStocks();  // now with the ids that the table has given to new stocks
}

static CasinoExchangeItemDTO makeListLine(const CasinoExchangeItemEntity& offer,
                                          const PlayerCasinoExchangeItemEntity& stock) {
    const BonusItemDTO item = ZutaUtils::DataUtil::getBonusItem(offer);
    std::string name = item.displayName;
    if (offer.item_type == GoodsCode::story) {
        const int episode = offer.param - 1;  // story 1 is the introduction
        name = "ep." + std::to_string(episode) + " " + offer.story_title;
    }
    return {item, offer, stock, name};
}

static bool isListed(const CasinoExchangeItemEntity& offer, const PlayerCasinoExchangeItemEntity& stock) {
    const bool isOpen = game()->isUnlockedCommon(offer, PWUtils::TimeUtil::getNow());
    const bool canStillBuy = !stock.has_expired;
    const bool hasEndDate = !offer.unlock_e_date.empty() || !offer.unlock_e_time.empty();
    return isOpen && (canStillBuy || hasEndDate);
}

// What the player can buy for the medals from the slot machine.
std::vector<CasinoExchangeItemDTO> CasinoService::getExchangeItemList() {
    auto offers = allRows<CasinoExchangeItemEntity>();
    Stocks stocks = updateStocks(offers);
    std::ranges::stable_sort(offers, {}, &CasinoExchangeItemEntity::display_order);

    std::vector<CasinoExchangeItemDTO> list;
    for (const CasinoExchangeItemEntity& offer : offers) {
        const PlayerCasinoExchangeItemEntity& stock = stocks[offer.id];
        if (!isListed(offer, stock)) continue;
        const CasinoExchangeItemDTO line = makeListLine(offer, stock);
        const bool isKnownItem = !line.itemName.empty();  // false for an item that only a newer app has
        if (isKnownItem) list.push_back(line);
    }
    return list;
}

bool CasinoService::isOwned(const CasinoExchangeItemDTO& offer) const {
    const int itemId = offer.exchangeItem.param;
    if (offer.exchangeItem.item_type == GoodsCode::story)
        return std::ranges::count(allRows<PlayerCasinoStoryEntity>(), itemId, &PlayerCasinoStoryEntity::story_id) > 0;
    return offer.exchangeItem.item_type == GoodsCode::clothes && game()->_playerClothesMap.has(itemId);
}

bool CasinoService::canExchange(const CasinoExchangeItemDTO& offer) const {
    const bool isInStock = offer.playerExchangeItem.available_count_left > 0;
    const bool canPay = playerCasino.medal_count >= offer.exchangeItem.price;
    return isInStock && canPay && !isOwned(offer) &&
           game()->isUnlockedCommon(offer.exchangeItem, PWUtils::TimeUtil::getNow());
}

static void reportExchange(int offerId, int countLeft) {
    api()->requestExchangeItemLog(offerId, countLeft, casino()->playerCasino.medal_count);
    CommonService::sendEvent("getCasinoItem", std::to_string(offerId));
    auto isSoldOut = [](const PlayerCasinoExchangeItemEntity& stock) { return stock.available_count_left < 1; };
    const bool hasBoughtAll = std::ranges::all_of(allRows<PlayerCasinoExchangeItemEntity>(), isSoldOut);
    if (hasBoughtAll) CommonService::sendEvent("getCasinoItemComp", "");
}

// Takes the medals, and gives the player the item. `stock`: how many are left after that. False: saving has failed.
static bool buyItem(const CasinoExchangeItemEntity& offer, const PlayerCasinoExchangeItemEntity& stock) {
    Transaction transaction;
    PlayerDAO<PlayerCasinoExchangeItemEntity>::getInstance()->updateData(stock);
    casino()->consumeMedal(offer.price);
    if (offer.item_type == GoodsCode::story)
        casino()->earnCasinoStory(offer.param);
    else
        game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::CasinoExchange, offer,
                                         GiftBoxService::getPhrase(GiftBoxService::Phrase::CasinoExchange));
    return transaction.commit() == 0;
}

// The player buys an item for medals. `offer` is the item's line in the list on the screen, and gets the new stock.
bool CasinoService::exchangeItem(CasinoExchangeItemDTO& offer) {
    // `offer` may be older than the last purchase, so the stock is read again.
    auto stock = rowById<PlayerCasinoExchangeItemEntity>(offer.playerExchangeItem.id);
    if (!stock) return false;
    offer.playerExchangeItem = *stock;
    if (!canExchange(offer)) return false;

    ++stock->exchanged_count;
    --stock->available_count_left;
    stock->has_expired = stock->available_count_left == 0;
    // This also takes the medals. If saving fails, an alert asks the player to restart the game, which still has them.
    const bool isStored = buyItem(offer.exchangeItem, *stock);
    if (!isStored) return false;
    offer.playerExchangeItem = *stock;
    reportExchange(offer.exchangeItem.id, stock->available_count_left);
    return true;
}
