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

// All rooms, for the screen on which the player enters, buys and extends them.
std::vector<RoomDTO> RoomService::getRoomSelectInfoList() const {
    std::vector<RoomDTO> list;
    for (const RoomEntity& row : allRows<RoomEntity>()) {
        if (!game()->isUnlockedAppVer(row)) continue;  // needs a newer version of the app
        RoomDTO& room = list.emplace_back(row);
        const PlayerRoomEntity* owned = findRoom(room.id);
        if (owned)
            room.setOwned(*owned);
        else
            room.isUnlocked = game()->isUnlockedZutaCommon(row, getNow());  // whether the player may buy it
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
    ensureUnusedWallpaperCopy(bgId);  // if all copies are in use, takes one from another room
    room->bg_id = bgId;
    game()->savePlayerRoomData();
    removeNewBadge(game()->_playerBgMap, bgId);
}

// Called before the player hangs up a wallpaper. If all copies of it are in use, one of the rooms that have it changes
// back to the default wallpaper.
void RoomService::ensureUnusedWallpaperCopy(int bgId) {
    const std::optional<MakeOverItemDTO> wallpaper = getBgInfo(bgId);
    if (!wallpaper) return;
    game()->_playerRoomList.forEach([this, bgId, &wallpaper](PlayerRoomEntity& room) {
        if (room.bg_id != bgId) return;
        // Counted again for each room: once one has given up its copy, the others keep theirs.
        const bool hasUnusedCopy = getUnsedCount(*wallpaper) > 0;
        if (!hasUnusedCopy) room.bg_id = defaultWallpaper;
    });
}

static int& posterAt(PlayerRoomEntity& room, RoomService::PosterPosType side) {
    return side == RoomService::PosterPosType::First ? room.poster_1_id : room.poster_2_id;
}

// Each room has frames for two posters, one on each side.
void RoomService::putPoster(int roomId, int posterId, PosterPosType side, bool isFromOtherSide) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    Transaction transaction;
    // First takes the old poster off: if the player has chosen the same one again, this frees its copy.
    posterAt(*room, side) = 0;
    const PosterPosType otherSide = side == PosterPosType::First ? PosterPosType::Second : PosterPosType::First;
    if (isFromOtherSide) posterAt(*room, otherSide) = 0;  // the player moves the poster within this room
    ensureUnusedPosterCopy(posterId);                     // if all copies are in use, takes one off another wall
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

// To hang a poster up or to sell it, the player needs an unused copy. If there is none, one comes off its wall.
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

// The player has placed a piece of furniture in a room. From now on, it attracts visitors there.
void RoomService::putFurniture(PlayerFurnitureEntity& piece) {
    const bool isStillOwned = furnishings()->getPlayerFurnitureEntity(piece.id).has_value();
    if (!isStillOwned) return;  // sold during the drag
    piece.isInUse = true;
    // The plan of visits has a slot for each visitor whom the piece attracts. If the piece comes from another room, it
    // brings its visitors along.
    _plan.addOrMoveSlots(piece);
    if (isRoomLocked(piece.room_id)) _plan.cancelVisitsTo(piece.room_id);  // the player has closed it to visitors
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

// Clears a room: its posters and furniture ("make-over items") leave it, and so do the visitors whom the furniture has
// attracted.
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
    endVisitsAndSaveRooms(removedIds);  // also saves that the posters are gone
    transaction.commit();
}

// The player has chosen a kind of furniture on another screen. This finds the piece that now appears in the room, ready
// to be dragged.
PlayerFurnitureEntity RoomService::getRoomStartWithDeployModeTarget(const MakeOverItemDTO& item) const {
    const auto unused = furnishings()->getUnusedPlayerFurnitureEntity(item.furniture.id);
    if (unused) return *unused;

    // All pieces stand in rooms, so the player moves one of them: if possible, one from the current room. Among
    // several, simply the leftmost.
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
