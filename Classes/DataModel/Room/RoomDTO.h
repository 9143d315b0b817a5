#pragma once
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/RoomEntity.h"

struct RoomDTO : RoomEntity {
    int bgId = 1;
    std::string roomName;
    bool isPurchased = false;
    bool hasRoomExtended = false;
    bool isUnlocked = false;
    bool isLocked = false;  // closed for visitors

    RoomDTO() = default;
    explicit RoomDTO(const RoomEntity& room) : RoomEntity(room), roomName(room.name) {}

    void setOwned(const PlayerRoomEntity& owned) {
        bgId = owned.bg_id;
        if (!owned.name.empty()) roomName = owned.name;
        isPurchased = isUnlocked = true;
        hasRoomExtended = owned.hasRoomExtended;
        isLocked = owned.isLocked;
    }
};
