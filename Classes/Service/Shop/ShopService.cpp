#include "Service/Shop/ShopService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Rows.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/OpenRows.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerUtil.h"
#include "engine/base/Log.h"
#include <algorithm>

// ---- Room items ----

static bool isForSale(const MakeOverItemDTO& item) {
    constexpr int soldInShop = 1;  // others are won in gachas, events or the casino
    return item.getCommonMakeOverItemEntity().type == soldInShop && ZutaUtils::DataUtil::isAvailable(item);
}

std::vector<MakeOverItemDTO> ShopService::getFurnitureListForPurchase(std::int64_t now) const {
    std::vector<MakeOverItemDTO> offers;
    for (const FurnitureDTO& furniture : furnishings()->getFurnitureDtoList()) offers.emplace_back(furniture);
    std::erase_if(offers, [](const MakeOverItemDTO& offer) { return offer.isPurchased || !isForSale(offer); });
    // Also lists furniture that the player cannot buy yet.
    for (MakeOverItemDTO& offer : offers) offer.isUnlocked = rooms()->isUnlocked(offer, now);
    auto getShopOrder = [](const MakeOverItemDTO& offer) { return offer.furniture.shop_order; };
    std::ranges::stable_sort(offers, std::less(), getShopOrder);
    return offers;
}

std::vector<MakeOverItemDTO> ShopService::getBgAndPosterListForPurchase(std::int64_t now) const {
    auto offers = rooms()->getMakeOverItemDTOList();
    std::erase_if(offers, [](auto& item) { return item.isPurchased || !isForSale(item); });
    for (MakeOverItemDTO& offer : offers) offer.isUnlocked = rooms()->isUnlocked(offer, now);
    return offers;
}

bool ShopService::isOwned(const MakeOverItemDTO& item) const {
    return ZutaUtils::DataUtil::getCurrent(item).isPurchased;
}

Price ShopService::getPrice(const MakeOverItemDTO& item) const {
    const CommonMakeOverItemEntity& thing = item.getCommonMakeOverItemEntity();
    return {thing.ticket, thing.coin};
}

static bool takesCoins(const Price& price) { return price.coins > 0 && common()->isMainTutorialFinished(); }

bool ShopService::canPurchaseByCoin(const MakeOverItemDTO& item) const {
    return item.isUnlocked && takesCoins(getPrice(item)) && !isOwned(item);
}

bool ShopService::canPurchaseByTicket(const MakeOverItemDTO& item) const {
    return item.isUnlocked && getPrice(item).isAffordableInTickets() && !isOwned(item);
}

bool ShopService::mustPayInCoins(const MakeOverItemDTO& item) const {
    const Price price = getPrice(item);
    return takesCoins(price) && !price.isAffordableInTickets();
}

// The player buys a room item, such as furniture, for tickets. false: the shop no longer has it, the tickets do not
// suffice, or the purchase could not be saved.
bool ShopService::purchaseByTicket(const MakeOverItemDTO& item) {
    const bool isStillOffered = rooms()->isUnlocked(item, PWUtils::TimeUtil::getNow());
    if (!isStillOffered || !canPurchaseByTicket(item)) return false;
    Transaction transaction;
    getPrice(item).payInTickets();
    game()->savePlayerData();
    earn(item.type, item.getCommonMakeOverItemEntity().id);
    const bool isStored = transaction.commit() == 0;
    if (!isStored) return false;  // an alert makes the player restart the game, which brings the tickets back
    reportPurchaseWithTickets(ZutaUtils::ServerUtil::getServerItemId(item));
    return true;
}

std::optional<CoinPurchase> ShopService::purchaseByCoin(const MakeOverItemDTO& item) {
    const bool isStillOffered = rooms()->isUnlocked(item, PWUtils::TimeUtil::getNow());
    if (!isStillOffered || !canPurchaseByCoin(item)) return std::nullopt;
    return CoinPurchase{ZutaUtils::ServerUtil::getServerItemId(item)};
}

template <class Row> static void addOneCopy(PlayerTableCache<Row>& ownedItems, int id) {
    Row item{.id = id, .isPurchased = true, .isNew = true, .count = 0, .purchasedAt = PWUtils::TimeUtil::getNow()};
    const Row* owned = ownedItems.find(id);
    if (owned) item = *owned;
    ++item.count;
    ownedItems.put(item);
}

void ShopService::earn(MakeOverItemType type, int id) {
    if (type == MakeOverItemType::Furniture) furnishings()->purchase(id);
    if (type == MakeOverItemType::Bg) addOneCopy(game()->_playerBgMap, id);
    if (type == MakeOverItemType::Poster) addOneCopy(game()->_playerPosterMap, id);
}

bool ShopService::canSell(const MakeOverItemDTO& item) const {
    const bool isDefaultWallpaper = item.type == MakeOverItemType::Bg && item.bg.id == RoomService::defaultWallpaper;
    return rooms()->getTotalCount(item) > 1 && rooms()->getUnsedCount(item) > 0 && !isDefaultWallpaper;
}

int ShopService::getResalePrice(const MakeOverItemDTO& item) const {
    return item.getCommonMakeOverItemEntity().earnings;
}

void ShopService::sell(const MakeOverItemDTO& item, Answered done) {
    if (!canSell(item)) {
        engine::notify(done, Outcome::Declined);
        return;
    }
    coins()->sellForGCoin(ZutaUtils::ServerUtil::getServerItemId(item), getResalePrice(item), std::move(done));
}

void ShopService::reportPurchaseWithTickets(int itemCode) {
    CommonService::sendEvent("furniture", std::to_string(itemCode) + "-ticket");
}

// ---- Rooms ----

std::optional<CoinPurchase> ShopService::purchaseRoom(const RoomDTO& room) {
    if (game()->_playerRoomList.has(room.id)) return std::nullopt;
    return CoinPurchase{ItemCode::Room + room.id};
}

void ShopService::addRoom(int id) {
    game()->addPlayerRoomInfoList(id);
    game()->savePlayerRoomData();
    earn(MakeOverItemType::Bg, RoomService::defaultWallpaper);  // each room comes with a copy of this wallpaper
    reportPurchaseWithTickets(ItemCode::Room + id);
    CommonService::sendEventMetaps("roomAdd", std::to_string(id), 1);
}

Price ShopService::getExtensionPrice(const RoomDTO& room) const { return {room.extend_ticket, room.extend_coin}; }

static void extend(int roomId) {
    PlayerRoomEntity* room = game()->_playerRoomList.find(roomId);
    if (!room) return;
    room->hasRoomExtended = true;
    game()->savePlayerRoomData();
}

static bool canExtend(int roomId) {
    const PlayerRoomEntity* room = game()->_playerRoomList.find(roomId);
    return room && !room->hasRoomExtended;
}

std::optional<CoinPurchase> ShopService::purchaseRoomExtendByCoin(const RoomDTO& room) {
    if (!canExtend(room.id)) return std::nullopt;
    return CoinPurchase{ItemCode::RoomExtension + room.id};
}

// Makes a room larger at once: unlike a payment in coins, one in tickets needs no answer from the server.
bool ShopService::purchaseRoomExtendByTicket(const RoomDTO& room) {
    const Price price = getExtensionPrice(room);
    if (!canExtend(room.id) || !price.isAffordableInTickets()) return false;
    Transaction transaction;
    price.payInTickets();
    game()->savePlayerData();
    extend(room.id);
    const bool isStored = transaction.commit() == 0;
    if (!isStored) return false;  // an alert makes the player restart the game, which brings the tickets back
    reportPurchaseWithTickets(ItemCode::RoomExtension + room.id);
    return true;
}

// ---- The item shop ----

// What coins can buy now, and how many the player already has.
std::vector<ShopItemDTO> ShopService::getShopItemDetailList() const {
    std::vector<ShopItemDTO> offers;
    for (const ShopItemDetailEntity& detail : openRows<ShopItemDetailEntity>()) {
        const Goods* goods = Goods::ofShopItem(detail.shop_item_id);
        if (!goods) continue;  // only a newer version of the app knows these goods
        const ShopItemEntity item = rowOrBlank<ShopItemEntity>(detail.shop_item_id);
        offers.push_back({item, detail, goods->code, goods->getOwnedCount()});
    }
    return offers;
}

std::optional<ShopItemDTO> ShopService::getShopItemDetailInfo(int detailId) const {
    for (const ShopItemDTO& offer : getShopItemDetailList())
        if (offer.detail.id == detailId) return offer;
    return std::nullopt;
}

bool ShopService::isRegisterdShopItem(ShopItemType type) const {
    return std::ranges::any_of(openRows<ShopItemDetailEntity>(),
                               [type](auto& offer) { return offer.shop_item_id == type; });
}

std::optional<CoinPurchase> ShopService::purchaseShopItem(const ShopItemDTO& offer) {
    const Goods* goods = Goods::ofShopItem(offer.id);
    const bool isStillOffered = getShopItemDetailInfo(offer.detail.id).has_value();
    if (!goods || !isStillOffered) return std::nullopt;
    return CoinPurchase{goods->purchaseNumber, offer.detail.amount};
}

CoinPurchase ShopService::purchaseCasinoTickets() { return {ItemCode::MapTickets}; }

// ---- Purchases that coins have paid for ----

// The server has taken the coins for a purchase: the player gets the goods. `itemCode` is the first number of their
// kind, plus an id if there are several: 500'002 is the room 2. `amount` only matters for goods like dice, which the
// shop also sells in packs.
void ShopService::grant(int itemCode, int amount) {
    const Goods* goods = Goods::ofCoinPurchase(itemCode);  // null for rooms, for example, which follow below
    if (goods)
        goods->grant(itemCode - goods->purchaseNumber, amount);  // purchaseNumber: the kind's first number
    else if (itemCode == ItemCode::MapTickets)
        // The casino always sells the same number of tickets at once, so `amount` does not matter.
        sugoroku()->increaseTicket(casino()->getCasinoParam().coin_ticket);
    else if (ItemCode::isRoom(itemCode))
        addRoom(itemCode - ItemCode::Room);
    else if (ItemCode::isRoomExtension(itemCode))
        extend(itemCode - ItemCode::RoomExtension);
    else
        engine::logError("Coins have bought %d, and nobody knows what that is", itemCode);
    game()->savePlayerData();
}

// Called when coins have paid for something, to find out whether the player lacks it. If the same room was paid for
// twice by mistake, for example, the answer is no, and the coins are given back. `itemCode` is the first number of a
// kind of goods, plus an id: 500'002 is the room 2.
bool ShopService::canReceive(int itemCode) const {
    const Goods* goods = Goods::ofCoinPurchase(itemCode);
    if (goods && goods->roomItem) {  // furniture, a wallpaper or a poster
        const auto [type, id] = ZutaUtils::ServerUtil::getRoomItem(itemCode);
        return !isOwned(ZutaUtils::DataUtil::getMOItem(type, id));
    }
    if (ItemCode::isRoom(itemCode)) return !game()->_playerRoomList.has(itemCode - ItemCode::Room);
    if (ItemCode::isRoomExtension(itemCode)) return canExtend(itemCode - ItemCode::RoomExtension);
    return true;  // anything else can be bought again
}

// ---- For the developer's menu ----

void ShopService::addAllMakeOverItemIfCountZeroForDebug() {
    for (const FurnitureDTO& furniture : furnishings()->getFurnitureDtoList())
        if (furniture.ownedCount == 0) earn(MakeOverItemType::Furniture, furniture.id);
    for (const MakeOverItemDTO& item : rooms()->getMakeOverItemDTOList())
        if (!item.isPurchased) earn(item.type, item.getCommonMakeOverItemEntity().id);
}

void ShopService::addAllInvalidMakeOverItemForDebug() {
    for (int id : rooms()->getInvalidFurnitureIds()) earn(MakeOverItemType::Furniture, id);
}
