#include "Service/Room/FurnitureService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/GoodsCode.h"
#include "GameManager.h"
#include "Service/Room/Seats.h"
#include "Utils/DEBUG_TRACE_LOG.h"
#include "Utils/Random.h"
#include "Utils/TimeUtil.h"
#include <ranges>

using PWUtils::TimeUtil::getNow;

bool FurnitureService::init() {
    _pieces.load();
    _history.load();
    return true;
}

// ---- Kinds ----

using FurnitureById = std::map<int, FurnitureDTO*>;

static void addCounts(FurnitureById& furniture, const std::map<int, PlayerFurnitureEntity>& pieces) {
    for (const auto& [id, piece] : pieces) {
        const auto found = furniture.find(piece.furniture_id);
        if (found == furniture.end()) continue;
        FurnitureDTO& kind = *found->second;
        ++kind.ownedCount;
        if (piece.isInUse) ++kind.inUseCount;
    }
}

// In events, players can exchange tickets for dolls, a kind of furniture in a large (L) and a small (S) size. This adds
// to each doll its size and its event.
static void addExchangeEvents(FurnitureById& furniture) {
    for (const EventExchangeItemEntity& prize : allRows<EventExchangeItemEntity>()) {
        if (prize.item_type != GoodsCode::furniture) continue;  // otherwise, the ids are those of clothes
        for (int id : {prize.furniture_L_id, prize.furniture_S_id}) {
            const auto found = furniture.find(id);
            if (found == furniture.end()) continue;
            FurnitureDTO& item = *found->second;
            const bool isPrizeAlready = item.isExchangeFurnitureL || item.isExchangeFurnitureS;
            // If several events offer the same furniture, the first one counts. Furniture of some types is marked as a
            // prize from the start, and keeps the exchangeEventId 0.
            if (isPrizeAlready) continue;
            item.isExchangeFurnitureL = prize.furniture_L_id == id;
            item.isExchangeFurnitureS = prize.furniture_S_id == id;
            item.exchangeEventId = prize.event_id;
        }
    }
}

// Adds to each kind of furniture whether the player may buy it, how many pieces the player has, and whether it is an
// event's prize.
std::vector<FurnitureDTO> FurnitureService::toDtos(const std::vector<FurnitureEntity>& kinds) const {
    constexpr int largePrize = 100, smallPrize = 101;  // these types are always an event's prize
    std::vector<FurnitureDTO> list(kinds.begin(), kinds.end());
    FurnitureById byId;  // points into `list`
    for (FurnitureDTO& item : list) {
        item.isUnlocked = game()->isUnlockedZutaCommon(item, getNow());
        const PlayerFurnitureHistoryEntity* purchase = _history.find(item.id);
        if (purchase) item.setOwned(*purchase);  // copies when the player first got it, and whether it is still new
        item.isExchangeFurnitureL = item.type == largePrize;
        item.isExchangeFurnitureS = item.type == smallPrize;
        byId.emplace(item.id, &item);
    }
    addCounts(byId, _pieces.rows());
    addExchangeEvents(byId);
    return list;
}

std::vector<FurnitureDTO> FurnitureService::getFurnitureDtoList() const {
    DEBUG_TRACE_LOG trace;
    return toDtos(allRows<FurnitureEntity>());
}

std::vector<FurnitureDTO> FurnitureService::getPurchasedFurnitureDtoList() const {
    auto list = getFurnitureDtoList();
    std::erase_if(list, [](const FurnitureDTO& item) { return item.ownedCount == 0; });
    return list;
}

std::vector<FurnitureDTO> FurnitureService::getInUseFurnituireDtoList() const {
    auto list = getFurnitureDtoList();
    std::erase_if(list, [](const FurnitureDTO& item) { return item.inUseCount == 0; });
    return list;
}

std::optional<FurnitureDTO> FurnitureService::getFurnitureDTO(int furnitureId) const {
    auto furniture = rowById<FurnitureEntity>(furnitureId);
    return furniture ? std::optional(toDtos({*furniture}).front()) : std::nullopt;
}

bool FurnitureService::hasFurniture(int furnitureId) const {
    return std::ranges::any_of(_pieces.rows(), [=](auto& row) { return row.second.furniture_id == furnitureId; });
}

static FurnitureCharaDTO toFurnitureChara(const VisitCharaEntity& visitor, int seat) {
    const int charaId = rowOrBlank<ClothesEntity>(visitor.clothes_id).chara_id;
    const bool ownsClothes = game()->_playerClothesMap.has(visitor.clothes_id);
    return {visitor, charaId, seat, ownsClothes};
}

static std::vector<VisitCharaEntity> findVisitors(int furnitureId) {
    return rowsWhere<VisitCharaEntity>([furnitureId](const VisitCharaEntity& visitor) {
        return visitor.furniture_id == furnitureId && game()->isUnlockedAppVer(visitor);
    });
}

// For a preview that shows the player who may come to this furniture.
std::vector<FurnitureCharaDTO> FurnitureService::getSampleFurnitureCharaDtoList(int furnitureId) const {
    std::vector<FurnitureCharaDTO> seated;
    for (const VisitCharaEntity& visitor : findVisitors(furnitureId)) {
        const int seat = visitor.sample_pos;
        if (seat == 0) continue;  // the preview leaves this visitor out
        const bool isTaken = std::ranges::count(seated, seat, &FurnitureCharaDTO::seat) > 0;
        if (!isTaken) seated.push_back(toFurnitureChara(visitor, seat));
    }
    return seated.empty() ? getDefaultFurnitureCharaDtoList(furnitureId) : seated;
}

// A preview of the furniture shows some of the visitors whom it attracts, drawn at random.
std::vector<FurnitureCharaDTO> FurnitureService::getDefaultFurnitureCharaDtoList(int furnitureId) const {
    const std::optional<FurnitureDTO> furniture = getFurnitureDTO(furnitureId);
    if (!furniture) return {};
    std::vector<VisitCharaEntity> visitors = findVisitors(furnitureId);
    Random::shuffle(visitors);
    Seats seats(*furniture);
    std::vector<FurnitureCharaDTO> seated;
    int requiredSetId = 0;
    for (const VisitCharaEntity& visitor : visitors) {
        // Some visitors only come together, as a set. Once one of a set was drawn, only others of the same set may
        // follow.
        if (requiredSetId > 0 && visitor.set_visit_chara_id != requiredSetId) continue;
        requiredSetId = visitor.set_visit_chara_id;           // 0: the visitor belongs to no set, so anybody may follow
        const bool canSitAnywhere = visitor.position == "R";  // "random"
        const int seat = canSitAnywhere ? seats.takeAny() : seats.take(visitor.position);
        if (seat == 0) continue;  // no seat is free where this visitor may sit
        seated.push_back(toFurnitureChara(visitor, seat));
        if (furniture->is_alone) break;  // takes only one visitor at a time
    }
    return seated;
}

// ---- Pieces ----

std::optional<PlayerFurnitureEntity> FurnitureService::getPlayerFurnitureEntity(int pieceId) const {
    const PlayerFurnitureEntity* piece = _pieces.find(pieceId);
    return piece ? std::optional(*piece) : std::nullopt;
}

std::optional<PlayerFurnitureEntity> FurnitureService::getUnusedPlayerFurnitureEntity(int furnitureId) const {
    for (const auto& [id, piece] : _pieces.rows())
        if (piece.furniture_id == furnitureId && !piece.isInUse) return piece;
    return std::nullopt;
}

std::vector<PlayerFurnitureEntity> FurnitureService::getInUsePlayerFurnitureEntityListByRoomId(int roomId) const {
    std::vector<PlayerFurnitureEntity> list;
    for (const auto& [id, piece] : _pieces.rows())
        if (piece.isInUse && piece.room_id == roomId) list.push_back(piece);
    return list;
}

static void removeBadgeOfKind(PlayerTableCache<PlayerFurnitureHistoryEntity>& kinds, int furnitureId) {
    PlayerFurnitureHistoryEntity* kind = kinds.find(furnitureId);
    if (!kind || !kind->isNew) return;
    kind->isNew = false;
    kinds.save();
}

void FurnitureService::updatePlayerFurnitureEntity(const PlayerFurnitureEntity& piece) {
    PlayerFurnitureEntity* owned = _pieces.find(piece.id);
    if (!owned) return;
    *owned = piece;
    Transaction transaction;
    if (piece.isInUse) removeBadgeOfKind(_history, piece.furniture_id);  // placed furniture is no longer "new"
    PlayerDAO<PlayerFurnitureEntity>::getInstance()->updateData(piece);
    transaction.commit();
}

// ---- Buying and removing ----

// Gives the player new furniture. Despite the name, this takes no money: the furniture may also be a gift or a prize.
void FurnitureService::purchase(const std::vector<int>& furnitureIds) {
    DEBUG_TRACE_LOG trace;
    Transaction transaction;
    for (int furnitureId : furnitureIds) {
        // The history notes when the player got the first piece of a kind. add() ignores further pieces.
        _history.add({.id = furnitureId, .isNew = true, .purchasedAt = getNow()});
        _pieces.add({.id = _pieces.nextId(), .furniture_id = furnitureId});
    }
    _history.save();
    _pieces.save();
    transaction.commit();
}

void FurnitureService::sell(int furnitureId) {
    const std::optional<PlayerFurnitureEntity> piece = getUnusedPlayerFurnitureEntity(furnitureId);
    if (piece) _pieces.remove({piece->id});
}

// `counts`: how many pieces the player loses of each kind of furniture.
static std::vector<int> findNewestPieces(const std::map<int, PlayerFurnitureEntity>& pieces,
                                         const std::map<int, int>& counts) {
    std::vector<int> pieceIds;
    for (const auto& [furnitureId, count] : counts) {
        int remaining = count;
        // The newest pieces have the highest ids.
        for (const auto& [id, piece] : std::views::reverse(pieces)) {
            if (piece.furniture_id != furnitureId || remaining <= 0) continue;
            pieceIds.push_back(id);
            --remaining;
        }
    }
    return pieceIds;
}

// The player loses so many pieces of each kind (`counts`), for example because the game has withdrawn them. The caller
// then ends the visits to these pieces.
std::vector<int> FurnitureService::deleteFurniture(const std::map<int, int>& counts) {
    DEBUG_TRACE_LOG trace;
    const std::vector<int> pieceIds = findNewestPieces(_pieces.rows(), counts);
    Transaction transaction;
    _pieces.remove(pieceIds);

    // _history has all kinds that the player has owned. If no piece of a kind is left, it is removed from there, so
    // that the game shows it as new when the player gets it again.
    std::vector<int> lostKinds;
    for (const auto& [furnitureId, count] : counts)
        if (count > 0 && !hasFurniture(furnitureId)) lostKinds.push_back(furnitureId);
    _history.remove(lostKinds);
    transaction.commit();
    return pieceIds;
}
