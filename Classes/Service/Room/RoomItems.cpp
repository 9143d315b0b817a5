#include "Service/Room/RoomItems.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerActionLogEntity.h"
#include "DataModel/Room/ItemRecallEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerItemRecallEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerUtil.h"
#include "Utils/TimeUtil.h"
#include <algorithm>
#include <limits>

using PWUtils::TimeUtil::getNow;
using List = std::vector<MakeOverItemDTO>;

// ---- Lists ----

constexpr int allRooms = 0;

// For wallpapers and posters only.
static int countInRoom(const PlayerRoomEntity& room, const MakeOverItemDTO& item) {
    const int itemId = item.getCommonMakeOverItemEntity().id;
    if (item.type == MakeOverItemType::Bg) return room.bg_id == itemId ? 1 : 0;
    const int onFirstPlace = room.poster_1_id == itemId ? 1 : 0;
    const int onSecondPlace = room.poster_2_id == itemId ? 1 : 0;
    return onFirstPlace + onSecondPlace;
}

static int countOnWalls(const MakeOverItemDTO& item, int roomId) {
    int count = 0;
    for (const auto& [id, room] : game()->_playerRoomList.rows())
        if (roomId == allRooms || id == roomId) count += countInRoom(room, item);
    return count;
}

template <class Row, class PlayerRow>
static MakeOverItemDTO toDto(const Row& row, const PlayerTableCache<PlayerRow>& possessions, int roomId) {
    MakeOverItemDTO item(row);
    item.isInUse = countOnWalls(item, roomId) > 0;
    item.isUnlocked = game()->isUnlockedZutaCommon(row, getNow());
    if (const PlayerRow* owned = possessions.find(row.id)) item.setOwned(*owned);
    return item;
}

template <class Row, class PlayerRow> static List getAll(const PlayerTableCache<PlayerRow>& possessions, int roomId) {
    List items;
    for (const Row& row : allRows<Row>()) items.push_back(toDto(row, possessions, roomId));
    return items;
}

template <class Row, class PlayerRow>
static std::optional<MakeOverItemDTO> find(const PlayerTableCache<PlayerRow>& possessions, int id) {
    auto row = rowById<Row>(id);
    return row ? std::optional(toDto(*row, possessions, allRooms)) : std::nullopt;
}

List RoomItems::getBgInfoList(int roomId) const { return getAll<BgEntity>(game()->_playerBgMap, roomId); }
List RoomItems::getPosterInfoList(int roomId) const { return getAll<PosterEntity>(game()->_playerPosterMap, roomId); }

std::optional<MakeOverItemDTO> RoomItems::getBgInfo(int id) const { return find<BgEntity>(game()->_playerBgMap, id); }
std::optional<MakeOverItemDTO> RoomItems::getPosterInfo(int id) const {
    return find<PosterEntity>(game()->_playerPosterMap, id);
}

static List join(List items, const List& more) {
    items.insert(items.end(), more.begin(), more.end());
    return items;
}

static List sortForShop(List items) {
    std::ranges::stable_sort(items, {}, [](auto& item) { return item.getCommonMakeOverItemEntity().shop_order; });
    return items;
}

List RoomItems::getMakeOverItemDTOList() const {
    return join(sortForShop(getBgInfoList(allRooms)), sortForShop(getPosterInfoList(allRooms)));
}

List RoomItems::getInUseAllMakeOverItemInfoList() const {
    const std::vector<FurnitureDTO> furniture = furnishings()->getInUseFurnituireDtoList();
    List decorations = join(getBgInfoList(allRooms), getPosterInfoList(allRooms));
    std::erase_if(decorations, [](const MakeOverItemDTO& item) { return !item.isInUse; });
    return join(List(furniture.begin(), furniture.end()), decorations);
}

static List selectForRoom(List items) {
    std::erase_if(items, [](auto& item) { return !item.isPurchased || !ZutaUtils::DataUtil::isAvailable(item); });
    std::ranges::stable_sort(items, std::greater(), &MakeOverItemDTO::purchasedAt);
    return items;
}

List RoomItems::getFurnituireListForRoom() const {
    const std::vector<FurnitureDTO> furniture = furnishings()->getPurchasedFurnitureDtoList();
    return selectForRoom(List(furniture.begin(), furniture.end()));
}
List RoomItems::getBGListForRoom() const { return selectForRoom(getBgInfoList(allRooms)); }
List RoomItems::getPosterListForRoom() const { return selectForRoom(getPosterInfoList(allRooms)); }

bool RoomItems::isUnlocked(const MakeOverItemDTO& item, std::int64_t now) const {
    return game()->isUnlockedZutaCommon(item.getCommonMakeOverItemEntity(), now);
}

std::vector<int> RoomItems::getClothesIds(int furnitureId) const {
    std::vector<int> clothes;
    for (const VisitCharaEntity& visitor : allRows<VisitCharaEntity>())
        if (visitor.furniture_id == furnitureId) clothes.push_back(visitor.clothes_id);
    return clothes;
}

// ---- Counts ----

static FurnitureDTO getFurniture(const MakeOverItemDTO& item) {
    return furnishings()->getFurnitureDTO(item.furniture.id).value_or(FurnitureDTO());
}

template <class PlayerRow> static int countCopies(const PlayerTableCache<PlayerRow>& possessions, int id) {
    const PlayerRow* owned = possessions.find(id);
    return owned ? owned->count : 0;
}

// The copies that the player owns, whether they are placed in a room or not.
int RoomItems::getTotalCount(const MakeOverItemDTO& item) const {
    switch (item.type) {
    case MakeOverItemType::Furniture: return getFurniture(item).ownedCount;
    case MakeOverItemType::Bg: return countCopies(game()->_playerBgMap, item.bg.id);
    case MakeOverItemType::Poster: return countCopies(game()->_playerPosterMap, item.poster.id);
    }
    return 0;
}

int RoomItems::getInUseCount(const MakeOverItemDTO& item) const {
    if (item.type == MakeOverItemType::Furniture) return getFurniture(item).inUseCount;
    return countOnWalls(item, allRooms);
}

int RoomItems::getUnsedCount(const MakeOverItemDTO& item) const { return getTotalCount(item) - getInUseCount(item); }

// How many kinds of room items ("MO", for "make over") the player owns, and how many exist. Their list shows this as
// "12/300".
RoomItems::KindCount RoomItems::getUniqueAllMOItemsCount() const {
    const std::vector<FurnitureDTO> furniture = furnishings()->getFurnitureDtoList();
    const List decorations = join(getBgInfoList(allRooms), getPosterInfoList(allRooms));
    const auto isOwned = [](const FurnitureDTO& kind) { return kind.ownedCount > 0; };
    const auto ownedFurniture = std::ranges::count_if(furniture, isOwned);
    const auto ownedDecorations = std::ranges::count(decorations, true, &MakeOverItemDTO::isPurchased);
    return {.all = static_cast<int>(furniture.size() + decorations.size()),
            .owned = static_cast<int>(ownedFurniture + ownedDecorations)};
}

// ---- Selling ----

template <class PlayerRow> static void sellCopy(PlayerTableCache<PlayerRow>& possessions, int id) {
    PlayerRow* owned = possessions.find(id);
    if (!owned) return;
    owned->count = std::max(owned->count - 1, 1);  // the last copy cannot be sold
    possessions.save();
}

void RoomItems::sellMakeOverItem(MakeOverItemDTO& item) {
    switch (item.type) {
    case MakeOverItemType::Furniture: sellFurniture(item.furniture); break;
    case MakeOverItemType::Bg: sellCopy(game()->_playerBgMap, item.bg.id); break;
    case MakeOverItemType::Poster: sellCopy(game()->_playerPosterMap, item.poster.id); break;
    }
}

void RoomItems::sellFurniture(FurnitureDTO& furniture) const {
    addDollSaleLog(furniture);  // only for a doll, the prize of an event
    furnishings()->sell(furniture.id);
    const std::optional<FurnitureDTO> updated = furnishings()->getFurnitureDTO(furniture.id);
    if (updated) furniture = *updated;
}

// Dolls are the prizes of events, large (L) or small (S). Only the first sale for each event is logged.
void RoomItems::addDollSaleLog(const FurnitureDTO& furniture) const {
    const bool isPrize = furniture.isExchangeFurnitureL || furniture.isExchangeFurnitureS;
    const int eventId = furniture.exchangeEventId;
    if (!isPrize || eventId < 1) return;
    using Log = PlayerActionLogEntity;
    const auto earlierSales =
        rowsWhere<Log>([eventId](const Log& entry) { return entry.type == Log::DollSale && entry.param == eventId; });
    if (earlierSales.empty()) CommonService::addActionLog(Log::DollSale, eventId);
}

// ---- Removing items ----

template <class Row> static std::vector<int> invalidIds() {
    std::vector<int> ids;
    for (const Row& row : allRows<Row>())
        if (row.is_invalid) ids.push_back(row.id);
    return ids;
}
std::vector<int> RoomItems::getInvalidFurnitureIds() const { return invalidIds<FurnitureEntity>(); }
std::vector<int> RoomItems::getInvalidBgIds() const { return invalidIds<BgEntity>(); }
std::vector<int> RoomItems::getInvalidPosterIds() const { return invalidIds<PosterEntity>(); }

// Called at each start: takes away the room items that were withdrawn from the game ("invalid" in the master data).
void RoomItems::validateMakeOverItem() {
    constexpr int allCopies = std::numeric_limits<int>::max();
    ItemCounts invalid;
    for (int id : getInvalidFurnitureIds()) invalid[MakeOverItemType::Furniture][id] = allCopies;
    for (int id : getInvalidBgIds()) invalid[MakeOverItemType::Bg][id] = allCopies;
    for (int id : getInvalidPosterIds()) invalid[MakeOverItemType::Poster][id] = allCopies;
    if (!invalid.empty()) removeItems(invalid);
}

// `counts`: how many copies of each item the player loses. Wallpapers and posters disappear from all rooms, even if
// some copies remain.
void RoomItems::removeItems(ItemCounts counts) {
    const std::map<int, int>& bgs = counts[MakeOverItemType::Bg];
    const std::map<int, int>& posters = counts[MakeOverItemType::Poster];
    Transaction transaction;
    const std::vector<int> removedPieces = furnishings()->deleteFurniture(counts[MakeOverItemType::Furniture]);
    game()->_playerBgMap.subtract(bgs);
    game()->_playerPosterMap.subtract(posters);
    game()->_playerRoomList.forEach([&bgs, &posters](PlayerRoomEntity& room) {
        if (bgs.contains(room.bg_id)) room.bg_id = RoomService::defaultWallpaper;
        if (posters.contains(room.poster_1_id)) room.poster_1_id = 0;
        if (posters.contains(room.poster_2_id)) room.poster_2_id = 0;
    });
    endVisitsAndSaveRooms(removedPieces);
    transaction.commit();
}

// The game's operator can recall items from a single player, who then loses them at the next start.
std::map<int, RoomItems::ItemCounts> RoomItems::getRecalledItems() const {
    const std::string playerSID = game()->getSID();
    std::map<int, ItemCounts> recalls;
    for (const ItemRecallEntity& row : allRows<ItemRecallEntity>()) {
        if (row.sid != playerSID) continue;
        const bool isDone = rowById<PlayerItemRecallEntity>(row.recall_id).has_value();
        if (isDone) continue;
        ItemCounts& counts = recalls[row.recall_id];
        const auto [type, itemId] = ZutaUtils::ServerUtil::getRoomItem(row.item_id);
        // If this version of the app does not know the item, the recall stays in the result without it, and
        // recallMakeOverItem() marks it as done.
        if (itemId > 0) counts[type][itemId] = row.count;
    }
    return recalls;
}

// Always logs all three types, even if only one was recalled.
static void logRecall() {
    for (auto type : {MakeOverItemType::Furniture, MakeOverItemType::Bg, MakeOverItemType::Poster})
        CommonService::addActionLog(PlayerActionLogEntity::ItemRecall, Goods::of(type).number);
}

// Called at each start: takes away the room items that the game's operator wants back from this player.
void RoomItems::recallMakeOverItem() {
    for (const auto& [recallId, counts] : getRecalledItems()) {
        Transaction transaction;
        removeItems(counts);
        logRecall();                                                            // for the support team
        PlayerDAO<PlayerItemRecallEntity>::getInstance()->addRecord(recallId);  // so that the next start skips it
        transaction.commit();
    }
}
