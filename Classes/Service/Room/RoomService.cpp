// RoomService: the rooms, and placing items in them.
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
        if (const PlayerRoomEntity* owned = findRoom(room.id))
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

bool RoomService::takeRoomGuidance() {
    if (!std::exchange(player().is_first_room_change, false)) return false;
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
    _plan.clearRoom(roomId);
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
    auto bg = rowById<BgEntity>(room ? room->bg_id : firstWallpaper);
    return bg && game()->hasFileOf(*bg) ? *bg : rowOrBlank<BgEntity>(firstWallpaper);
}

// ---- Placing ----

template <class Row> static void saveAsSeen(PlayerTableCache<Row>& possessions, int id) {
    Row* owned = possessions.find(id);
    if (owned && std::exchange(owned->isNew, false)) possessions.save();
}

void RoomService::changeBg(int roomId, int bgId) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    room->bg_id = firstWallpaper;  // which frees the copy that hung here
    if (const auto wallpaper = getBgInfo(bgId))
        game()->_playerRoomList.forEach([&](PlayerRoomEntity& other) {
            if (other.bg_id == bgId && getUnsedCount(*wallpaper) < 1) other.bg_id = firstWallpaper;
        });
    room->bg_id = bgId;
    game()->savePlayerRoomData();
    saveAsSeen(game()->_playerBgMap, bgId);
}

static int& posterAt(PlayerRoomEntity& room, RoomService::PosterPosType place) {
    return place == RoomService::PosterPosType::First ? room.poster_1_id : room.poster_2_id;
}

void RoomService::putPoster(int roomId, int posterId, PosterPosType place, bool isFromOtherPlace) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    Transaction together;
    if (isFromOtherPlace) room->poster_1_id = room->poster_2_id = 0;
    posterAt(*room, place) = 0;  // which frees the copy that hung here
    releasePoster(posterId);
    posterAt(*room, place) = posterId;
    game()->savePlayerRoomData();
    saveAsSeen(game()->_playerPosterMap, posterId);
    together.commit();
}

void RoomService::popPoster(int roomId, PosterPosType place) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    posterAt(*room, place) = 0;
    game()->savePlayerRoomData();
}

std::optional<PosterEntity> RoomService::getHungPoster(int roomId, PosterPosType place) const {
    PlayerRoomEntity* room = findRoom(roomId);
    return room ? rowById<PosterEntity>(posterAt(*room, place)) : std::nullopt;
}

void RoomService::releasePoster(int posterId) {
    auto poster = getPosterInfo(posterId);
    if (!poster || getUnsedCount(*poster) > 0) return;
    for (const auto& [id, room] : game()->_playerRoomList.rows()) {
        if (room.poster_1_id == posterId) return popPoster(id, PosterPosType::First);
        if (room.poster_2_id == posterId) return popPoster(id, PosterPosType::Second);
    }
}

void RoomService::putFurniture(PlayerFurnitureEntity& piece) {
    if (!furnishings()->getPlayerFurnitureEntity(piece.id)) return;  // sold while the player held it
    piece.isInUse = true;
    _plan.addPiece(piece);
    if (isRoomLocked(piece.room_id)) _plan.clearRoom(piece.room_id);  // whoever came along goes home
    Transaction together;
    furnishings()->updatePlayerFurnitureEntity(piece);
    savePlayerRoomInfo();
    together.commit();
}

void RoomService::popFurniture(PlayerFurnitureEntity& piece) {
    piece.isInUse = false;
    Transaction together;
    furnishings()->updatePlayerFurnitureEntity(piece);
    removePieces({piece.id});
    together.commit();
}

void RoomService::removePieces(const std::vector<int>& pieceIds) {
    _plan.removePieces(pieceIds);
    savePlayerRoomInfo();
}

void RoomService::removeAllMakeOverItems(int roomId) {
    PlayerRoomEntity* room = findRoom(roomId);
    if (!room) return;
    room->poster_1_id = room->poster_2_id = 0;
    std::vector<int> pieces;
    Transaction together;
    for (PlayerFurnitureEntity& piece : furnishings()->getInUsePlayerFurnitureEntityListByRoomId(roomId)) {
        piece.isInUse = false;
        furnishings()->updatePlayerFurnitureEntity(piece);
        pieces.push_back(piece.id);
    }
    removePieces(pieces);
    together.commit();
}

PlayerFurnitureEntity RoomService::getRoomStartWithDeployModeTarget(const MakeOverItemDTO& item) const {
    if (auto stored = furnishings()->getUnusedPlayerFurnitureEntity(item.furniture.id)) return *stored;
    auto distance = [here = player().current_room_id](const PlayerFurnitureEntity& piece) {
        return std::pair(piece.room_id != here, piece.x);
    };
    PlayerFurnitureEntity nearest;
    for (const auto& [id, piece] : furnishings()->getPlayerFurnitureEntityList())
        if (piece.furniture_id == item.furniture.id && (nearest.id == 0 || distance(piece) < distance(nearest)))
            nearest = piece;
    return nearest;
}
