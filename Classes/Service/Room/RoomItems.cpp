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

static int countOnWalls(const MakeOverItemDTO& item, int roomId) {
    int count = 0, id = item.getCommonMakeOverItemEntity().id;
    for (const auto& [room, walls] : game()->_playerRoomList.rows()) {
        if (roomId != 0 && room != roomId) continue;
        count += item.type == MakeOverItemType::Bg ? walls.bg_id == id
                                                   : (walls.poster_1_id == id) + (walls.poster_2_id == id);
    }
    return count;
}

template <class Row, class PlayerRow>
static MakeOverItemDTO describe(const Row& row, const PlayerTableCache<PlayerRow>& possessions, int roomId) {
    MakeOverItemDTO item(row);
    item.isInUse = countOnWalls(item, roomId) > 0;
    item.isUnlocked = game()->isUnlockedZutaCommon(row, getNow());
    if (const PlayerRow* owned = possessions.find(row.id)) item.setOwned(*owned);
    return item;
}

template <class Row, class PlayerRow> static List list(const PlayerTableCache<PlayerRow>& possessions, int roomId) {
    List items;
    for (const Row& row : allRows<Row>()) items.push_back(describe(row, possessions, roomId));
    return items;
}

template <class Row, class PlayerRow>
static std::optional<MakeOverItemDTO> find(const PlayerTableCache<PlayerRow>& possessions, int id) {
    auto row = rowById<Row>(id);
    return row ? std::optional(describe(*row, possessions, 0)) : std::nullopt;
}

List RoomItems::getBgInfoList(int roomId) const { return list<BgEntity>(game()->_playerBgMap, roomId); }
List RoomItems::getPosterInfoList(int roomId) const { return list<PosterEntity>(game()->_playerPosterMap, roomId); }

std::optional<MakeOverItemDTO> RoomItems::getBgInfo(int id) const { return find<BgEntity>(game()->_playerBgMap, id); }
std::optional<MakeOverItemDTO> RoomItems::getPosterInfo(int id) const {
    return find<PosterEntity>(game()->_playerPosterMap, id);
}

static List only(List items, bool MakeOverItemDTO::* wanted) {
    std::erase_if(items, [=](const MakeOverItemDTO& item) { return !(item.*wanted); });
    return items;
}
static List operator+(List items, const List& more) {
    items.insert(items.end(), more.begin(), more.end());
    return items;
}
template <class Key> static List sorted(List items, Key key) {
    std::ranges::stable_sort(items, {}, key);
    return items;
}

List RoomItems::getMakeOverItemDTOList() const {
    auto shopOrder = [](const MakeOverItemDTO& item) { return item.getCommonMakeOverItemEntity().shop_order; };
    return sorted(getBgInfoList(0), shopOrder) + sorted(getPosterInfoList(0), shopOrder);
}

List RoomItems::getInUseAllMakeOverItemInfoList() const {
    auto placed = furnishings()->getInUseFurnituireDtoList();
    return List(placed.begin(), placed.end()) +
           only(getBgInfoList(0) + getPosterInfoList(0), &MakeOverItemDTO::isInUse);
}

static std::int64_t latestFirst(const MakeOverItemDTO& item) { return -item.purchasedAt; }

static List forRoom(List items) {
    std::erase_if(items, [](auto& item) { return !item.isPurchased || !ZutaUtils::DataUtil::isAvailable(item); });
    return sorted(std::move(items), latestFirst);
}

List RoomItems::getFurnituireListForRoom() const {
    auto owned = furnishings()->getPurchasedFurnitureDtoList();
    return forRoom(List(owned.begin(), owned.end()));
}
List RoomItems::getBGListForRoom() const { return forRoom(getBgInfoList(0)); }
List RoomItems::getPosterListForRoom() const { return forRoom(getPosterInfoList(0)); }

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

// Calls `action` with the player's row for a wallpaper or poster, if there is one.
template <class Action> static void withPossession(const MakeOverItemDTO& item, Action action) {
    auto find = [&](auto& possessions) {
        if (auto* owned = possessions.find(item.getCommonMakeOverItemEntity().id)) action(*owned, possessions);
    };
    if (item.type == MakeOverItemType::Bg) find(game()->_playerBgMap);
    if (item.type == MakeOverItemType::Poster) find(game()->_playerPosterMap);
}

int RoomItems::getTotalCount(const MakeOverItemDTO& item) const {
    if (item.type == MakeOverItemType::Furniture)
        return furnishings()->getFurnitureDTO(item.furniture.id).value_or(FurnitureDTO()).ownedCount;
    int count = 0;
    withPossession(item, [&](auto& owned, auto&) { count = owned.count; });
    return count;
}

int RoomItems::getInUseCount(const MakeOverItemDTO& item) const {
    if (item.type == MakeOverItemType::Furniture)
        return furnishings()->getFurnitureDTO(item.furniture.id).value_or(FurnitureDTO()).inUseCount;
    return countOnWalls(item, 0);
}

int RoomItems::getUnsedCount(const MakeOverItemDTO& item) const { return getTotalCount(item) - getInUseCount(item); }

RoomItems::KindCount RoomItems::getUniqueAllMOItemsCount() const {
    const auto furniture = furnishings()->getFurnitureDtoList();
    const List decorations = getBgInfoList(0) + getPosterInfoList(0);
    const auto owned = std::ranges::count_if(furniture, [](auto& kind) { return kind.ownedCount > 0; }) +
                       std::ranges::count(decorations, true, &MakeOverItemDTO::isPurchased);
    return {static_cast<int>(furniture.size() + decorations.size()), static_cast<int>(owned)};
}

// ---- Selling ----

void RoomItems::sellMakeOverItem(MakeOverItemDTO& item) {
    if (item.type == MakeOverItemType::Furniture) {
        addDollSaleLog(item.furniture);
        furnishings()->sell(item.furniture.id);
        item.furniture = furnishings()->getFurnitureDTO(item.furniture.id).value_or(item.furniture);
        return;
    }
    withPossession(item, [](auto& owned, auto& possessions) {
        owned.count = std::max(owned.count - 1, 1);  // the last copy cannot be sold
        possessions.save();
    });
}

// Logs the first sale of any of an event's prizes in the device's action log.
void RoomItems::addDollSaleLog(const FurnitureDTO& prize) const {
    if (prize.exchangeEventId < 1 || !(prize.isExchangeFurnitureL || prize.isExchangeFurnitureS)) return;
    using Log = PlayerActionLogEntity;
    auto earlier = rowsWhere<Log>(
        [&](const Log& entry) { return entry.type == Log::DollSale && entry.param == prize.exchangeEventId; });
    if (earlier.empty()) CommonService::addActionLog(Log::DollSale, prize.exchangeEventId);
}

// ---- Taking away ----

template <class Row> static std::vector<int> invalidIds() {
    std::vector<int> ids;
    for (const Row& row : allRows<Row>())
        if (row.is_invalid) ids.push_back(row.id);
    return ids;
}
std::vector<int> RoomItems::getInvalidFurnitureIds() const { return invalidIds<FurnitureEntity>(); }
std::vector<int> RoomItems::getInvalidBgIds() const { return invalidIds<BgEntity>(); }
std::vector<int> RoomItems::getInvalidPosterIds() const { return invalidIds<PosterEntity>(); }

void RoomItems::validateMakeOverItem() {
    constexpr int all = std::numeric_limits<int>::max();
    ItemCounts invalid;
    auto& [pieces, bgs, posters] = invalid;
    for (int id : getInvalidFurnitureIds()) pieces[id] = all;
    for (int id : getInvalidBgIds()) bgs[id] = all;
    for (int id : getInvalidPosterIds()) posters[id] = all;
    if (invalid != ItemCounts()) takeAway(invalid);
}

void RoomItems::takeAway(const ItemCounts& counts) {
    const auto& [pieces, bgs, posters] = counts;
    Transaction together;
    const auto removed = furnishings()->deleteFurniture(pieces);
    game()->_playerBgMap.subtract(bgs);
    game()->_playerPosterMap.subtract(posters);
    game()->_playerRoomList.forEach([&bgs = bgs, &posters = posters](PlayerRoomEntity& room) {
        if (bgs.contains(room.bg_id)) room.bg_id = RoomService::firstWallpaper;
        if (posters.contains(room.poster_1_id)) room.poster_1_id = 0;
        if (posters.contains(room.poster_2_id)) room.poster_2_id = 0;
    });
    removePieces(removed);
    together.commit();
}

void RoomItems::recallMakeOverItem() {
    const std::string player = game()->getSID();
    std::map<int, ItemCounts> recalls;
    for (const ItemRecallEntity& row : allRows<ItemRecallEntity>()) {
        if (row.sid != player || rowById<PlayerItemRecallEntity>(row.recall_id)) continue;
        ItemCounts& counts = recalls[row.recall_id];
        auto [type, id] = ZutaUtils::ServerUtil::getThing(row.item_id);
        if (id > 0) counts[static_cast<std::size_t>(type)][id] = row.count;
    }
    for (const auto& [id, counts] : recalls) {
        Transaction once;
        takeAway(counts);
        for (auto type : {MakeOverItemType::Furniture, MakeOverItemType::Bg, MakeOverItemType::Poster})
            CommonService::addActionLog(PlayerActionLogEntity::ItemRecall, Goods::of(type).number);
        PlayerDAO<PlayerItemRecallEntity>::getInstance()->addRecord(id);
        once.commit();
    }
}
