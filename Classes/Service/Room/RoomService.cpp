#include "Service/Room/RoomService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Room/FurnitureService.h"
#include "Utils/TimeUtil.h"

using PWUtils::TimeUtil::getNow;

static PlayerRoomEntity* findRoom(int id) { return game()->_playerRoomList.find(id); }

// ---- Rooms ----

std::vector<RoomDTO> RoomService::getRoomSelectInfoList() const {
    std::vector<RoomDTO> list;
    for (const RoomEntity& row : allRows<RoomEntity>()) {
        if (!game()->isUnlockedAppVer(row)) continue;
        RoomDTO& room = list.emplace_back(row);
        const PlayerRoomEntity* owned = findRoom(room.id);
        if (owned)
            room.setOwned(*owned);
        else
            room.isUnlocked = game()->isUnlockedZutaCommon(row, getNow());
    }
    return list;
}

std::optional<RoomDTO> RoomService::getRoomSelectInfo(int roomId) const {
    for (const RoomDTO& room : getRoomSelectInfoList())
        if (room.id == roomId) return room;
    return std::nullopt;
}

void RoomService::enterRoom(int roomId) {
    player().current_room_id = roomId;
    game()->savePlayerData();
}

bool RoomService::recordRoomListVisit() {
    const bool isFirstVisit = player().is_first_room_change;
    if (!isFirstVisit) return false;
    player().is_first_room_change = false;
    game()->savePlayerData();
    return true;
}

void RoomService::changeRoomName(int roomId, const std::string& name) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    room->name = name;
    game()->savePlayerRoomData();
}

bool RoomService::isRoomLocked(int roomId) const {
    const PlayerRoomEntity* room = findRoom(roomId);
    return room && room->isLocked;
}

void RoomService::lockRoom(int roomId) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    room->isLocked = true;
    _plan.cancelVisitsTo(roomId);
    savePlayerRoomInfo();
}

void RoomService::unlockRoom(int roomId) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    room->isLocked = false;
    game()->savePlayerRoomData();
    updateVisitPlan();
}

BgEntity RoomService::getCurrentBgEntity(int roomId) const {
    const PlayerRoomEntity* room = findRoom(roomId);
    auto bg = rowById<BgEntity>(room ? room->bg_id : defaultWallpaper);
    return bg && game()->hasFileOf(*bg) ? *bg : rowOrBlank<BgEntity>(defaultWallpaper);
}

// ---- Placing ----

template <class Row> static void removeNewBadge(PlayerTableCache<Row>& possessions, int id) {
    Row* owned = possessions.find(id);
    if (!owned || !owned->isNew) return;
    owned->isNew = false;
    possessions.save();
}

void RoomService::changeBg(int roomId, int bgId) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    // First takes the old wallpaper off: if the player has chosen the same one again, this frees its copy.
    room->bg_id = defaultWallpaper;
    ensureUnusedWallpaperCopy(bgId);
    room->bg_id = bgId;
    game()->savePlayerRoomData();
    removeNewBadge(game()->_playerBgMap, bgId);
}

// A wallpaper can only hang in as many rooms as the player has copies of it.
void RoomService::ensureUnusedWallpaperCopy(int bgId) {
    const std::optional<MakeOverItemDTO> wallpaper = getBgInfo(bgId);
    if (!wallpaper) return;
    game()->_playerRoomList.forEach([this, bgId, &wallpaper](PlayerRoomEntity& room) {
        if (room.bg_id != bgId) return;
        // Once a room has given up its copy, this is true for all further rooms.
        const bool hasUnusedCopy = getUnsedCount(*wallpaper) > 0;
        if (!hasUnusedCopy) room.bg_id = defaultWallpaper;
    });
}

static int& posterAt(PlayerRoomEntity& room, RoomService::PosterPosType side) {
    return side == RoomService::PosterPosType::First ? room.poster_1_id : room.poster_2_id;
}

void RoomService::putPoster(int roomId, int posterId, PosterPosType side, bool isFromOtherSide) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    Transaction transaction;
    // First takes the old poster off: if the player has chosen the same one again, this frees its copy.
    posterAt(*room, side) = 0;
    const PosterPosType otherSide = side == PosterPosType::First ? PosterPosType::Second : PosterPosType::First;
    if (isFromOtherSide) posterAt(*room, otherSide) = 0;
    ensureUnusedPosterCopy(posterId);
    posterAt(*room, side) = posterId;
    game()->savePlayerRoomData();
    removeNewBadge(game()->_playerPosterMap, posterId);
    transaction.commit();
}

void RoomService::popPoster(int roomId, PosterPosType side) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    posterAt(*room, side) = 0;
    game()->savePlayerRoomData();
}

std::optional<PosterEntity> RoomService::getHungPoster(int roomId, PosterPosType side) const {
    PlayerRoomEntity* room = findRoom(roomId);
    return room ? rowById<PosterEntity>(posterAt(*room, side)) : std::nullopt;
}

void RoomService::ensureUnusedPosterCopy(int posterId) {
    const std::optional<MakeOverItemDTO> poster = getPosterInfo(posterId);
    if (!poster) return;
    const bool hasUnusedCopy = getUnsedCount(*poster) > 0;
    if (hasUnusedCopy) return;
    for (const auto& [roomId, room] : game()->_playerRoomList.rows()) {
        if (room.poster_1_id == posterId) {
            popPoster(roomId, PosterPosType::First);
            return;
        }
        if (room.poster_2_id == posterId) {
            popPoster(roomId, PosterPosType::Second);
            return;
        }
    }
}

// Each piece of furniture in a room attracts certain visitors, whose visits are in _plan.
void RoomService::putFurniture(PlayerFurnitureEntity& piece) {
    const bool isStillOwned = furnishings()->getPlayerFurnitureEntity(piece.id).has_value();
    if (!isStillOwned) return;  // sold during the drag
    piece.isInUse = true;
    _plan.addOrMoveSlots(piece);  // a piece from another room brings its visitors along
    if (isRoomLocked(piece.room_id)) _plan.cancelVisitsTo(piece.room_id);
    Transaction transaction;
    furnishings()->updatePlayerFurnitureEntity(piece);
    savePlayerRoomInfo();
    transaction.commit();
}

void RoomService::popFurniture(PlayerFurnitureEntity& piece) {
    piece.isInUse = false;
    Transaction transaction;
    furnishings()->updatePlayerFurnitureEntity(piece);
    endVisitsAndSaveRooms({piece.id});
    transaction.commit();
}

void RoomService::endVisitsAndSaveRooms(const std::vector<int>& pieceIds) {
    _plan.removeSlots(pieceIds);
    savePlayerRoomInfo();
}

void RoomService::removeAllMakeOverItems(int roomId) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    Transaction transaction;
    room->poster_1_id = 0;
    room->poster_2_id = 0;
    std::vector<int> removedIds;
    for (PlayerFurnitureEntity& piece : furnishings()->getInUsePlayerFurnitureEntityListByRoomId(roomId)) {
        piece.isInUse = false;
        furnishings()->updatePlayerFurnitureEntity(piece);
        removedIds.push_back(piece.id);
    }
    endVisitsAndSaveRooms(removedIds);
    transaction.commit();
}

// Called when the player has chosen a kind of furniture from a list, to place a piece of it in the room.
PlayerFurnitureEntity RoomService::getRoomStartWithDeployModeTarget(const MakeOverItemDTO& item) const {
    const auto unused = furnishings()->getUnusedPlayerFurnitureEntity(item.furniture.id);
    if (unused) return *unused;

    // Without an unused piece, takes a placed one: best the leftmost one in the current room.
    auto order = [currentRoomId = player().current_room_id](const PlayerFurnitureEntity& piece) {
        const bool isElsewhere = piece.room_id != currentRoomId;
        return std::pair(isElsewhere, piece.x);
    };
    std::optional<PlayerFurnitureEntity> best;
    for (const auto& [id, piece] : furnishings()->getPlayerFurnitureEntityList()) {
        if (piece.furniture_id != item.furniture.id) continue;
        if (!best || order(piece) < order(*best)) best = piece;
    }
    return best.value_or(PlayerFurnitureEntity());  // with the id 0 if the player owns no such piece
}
