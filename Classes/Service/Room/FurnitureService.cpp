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
#include "Utils/Draw.h"
#include "Utils/TimeUtil.h"
#include <ranges>

using PWUtils::TimeUtil::getNow;

bool FurnitureService::init() {
    _pieces.load();
    _history.load();
    return true;
}

// ---- Kinds ----

// The player's pieces and the events' prizes are gone through once, however many kinds there are.
std::vector<FurnitureDTO> FurnitureService::describe(const std::vector<FurnitureEntity>& kinds) const {
    constexpr int largePrize = 100, smallPrize = 101;  // the types of prizes from events without an exchange
    std::vector<FurnitureDTO> list(kinds.begin(), kinds.end());
    std::map<int, FurnitureDTO*> byId;
    for (FurnitureDTO& item : list) {
        byId.emplace(item.id, &item);
        item.isUnlocked = game()->isUnlockedZutaCommon(item, getNow());
        if (const PlayerFurnitureHistoryEntity* bought = _history.find(item.id)) item.setOwned(*bought);
        item.isExchangeFurnitureL = item.type == largePrize;
        item.isExchangeFurnitureS = item.type == smallPrize;
    }
    for (const auto& [id, piece] : _pieces.rows()) {
        const auto item = byId.find(piece.furniture_id);
        if (item == byId.end()) continue;
        ++item->second->ownedCount;
        item->second->inUseCount += piece.isInUse;
    }
    for (const EventExchangeItemEntity& prize : allRows<EventExchangeItemEntity>()) {
        if (prize.item_type != GoodsCode::furniture) continue;  // the ids of clothes stand in the same column
        for (int id : {prize.furniture_L_id, prize.furniture_S_id}) {
            const auto found = byId.find(id);
            if (found == byId.end()) continue;
            FurnitureDTO& item = *found->second;
            if (item.isExchangeFurnitureL || item.isExchangeFurnitureS) continue;
            item.isExchangeFurnitureL = prize.furniture_L_id == id;
            item.isExchangeFurnitureS = prize.furniture_S_id == id;
            item.exchangeEventId = prize.event_id;
        }
    }
    return list;
}

std::vector<FurnitureDTO> FurnitureService::getFurnitureDtoList() const {
    DEBUG_TRACE_LOG trace;
    return describe(allRows<FurnitureEntity>());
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
    return furniture ? std::optional(describe({*furniture}).front()) : std::nullopt;
}

bool FurnitureService::hasFurniture(int furnitureId) const {
    return std::ranges::any_of(_pieces.rows(), [=](auto& row) { return row.second.furniture_id == furnitureId; });
}

static FurnitureCharaDTO placeAt(int seat, const VisitCharaEntity& visitor) {
    int charaId = rowOrBlank<ClothesEntity>(visitor.clothes_id).chara_id;
    return {visitor, charaId, seat, game()->_playerClothesMap.has(visitor.clothes_id)};
}

static std::vector<VisitCharaEntity> visitorsOf(int furnitureId) {
    return rowsWhere<VisitCharaEntity>(
        [=](auto& row) { return row.furniture_id == furnitureId && game()->isUnlockedAppVer(row); });
}

std::vector<FurnitureCharaDTO> FurnitureService::getSampleFurnitureCharaDtoList(int furnitureId) const {
    std::vector<FurnitureCharaDTO> seated;
    for (const VisitCharaEntity& visitor : visitorsOf(furnitureId)) {
        bool isTaken = std::ranges::any_of(seated, [&](auto& other) { return other.seat == visitor.sample_pos; });
        if (visitor.sample_pos != 0 && !isTaken) seated.push_back(placeAt(visitor.sample_pos, visitor));
    }
    return seated.empty() ? getDefaultFurnitureCharaDtoList(furnitureId) : seated;
}

std::vector<FurnitureCharaDTO> FurnitureService::getDefaultFurnitureCharaDtoList(int furnitureId) const {
    auto furniture = getFurnitureDTO(furnitureId);
    if (!furniture) return {};
    std::vector<FurnitureCharaDTO> seated;
    auto visitors = visitorsOf(furnitureId);
    Draw::shuffle(visitors);
    Seats seats(*furniture);
    int set = 0;
    for (const VisitCharaEntity& visitor : visitors) {
        if (set > 0 && visitor.set_visit_chara_id != set) continue;
        // Unlike a real visit, a preview takes any seat for "R" instead of drawing a side first.
        if (int free = visitor.position == "R" ? seats.takeAny() : seats.take(visitor.position)) {
            seated.push_back(placeAt(free, visitor));
            if (furniture->is_alone) break;
        }
        set = std::max(set, visitor.set_visit_chara_id);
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

void FurnitureService::updatePlayerFurnitureEntity(const PlayerFurnitureEntity& piece) {
    PlayerFurnitureEntity* owned = _pieces.find(piece.id);
    if (!owned) return;
    *owned = piece;
    Transaction together;
    PlayerFurnitureHistoryEntity* kind = _history.find(piece.furniture_id);
    if (kind && piece.isInUse && std::exchange(kind->isNew, false)) _history.save();
    PlayerDAO<PlayerFurnitureEntity>::getInstance()->updateData(piece);
    together.commit();
}

// ---- Buying and removing ----

void FurnitureService::purchase(const std::vector<int>& furnitureIds) {
    DEBUG_TRACE_LOG trace;
    Transaction together;
    for (int furnitureId : furnitureIds) {
        _history.add({furnitureId, true, getNow()});  // keeps an earlier entry
        _pieces.add({_pieces.nextId(), 0, furnitureId});
    }
    _history.save();
    _pieces.save();
    together.commit();
}

void FurnitureService::sell(int furnitureId) {
    if (auto piece = getUnusedPlayerFurnitureEntity(furnitureId)) _pieces.remove({piece->id});
}

std::vector<int> FurnitureService::deleteFurniture(const std::map<int, int>& counts) {
    DEBUG_TRACE_LOG trace;
    std::vector<int> gone, goneKinds;
    for (auto [furnitureId, count] : counts)
        for (const auto& [id, piece] : std::views::reverse(_pieces.rows()))
            if (piece.furniture_id == furnitureId && count-- > 0) gone.push_back(id);
    Transaction together;
    _pieces.remove(gone);
    for (auto [furnitureId, count] : counts)
        if (count > 0 && !hasFurniture(furnitureId)) goneKinds.push_back(furnitureId);
    _history.remove(goneKinds);
    together.commit();
    return gone;
}
