#pragma once
#include "DataModel/Room/PlayerVisitCharaEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"

enum class NoVisitReason { None = 0, BadLuck = 2, NoSeat = 3, NoMoney = 4, NotUnlocked = 7 };

// Placed furniture has such a slot for each visitor whom it attracts, with the planned or present visit. A sub
// character, who takes money, may come instead. `position`: the seat.
struct VisitCharaDTO : PlayerVisitCharaEntity {
    VisitCharaEntity master;
    int charaId = 0;       // 1 to 6; 0: unknown
    bool isAlone = false;  // true: the furniture takes one visitor, or one group that comes together, at a time

    bool isSubChara() const { return sub_chara_id > 0; }
    // Planned or under way.
    bool validateVisitPlan(std::int64_t now) const { return visitAt != 0 && now < leaveAt; }
    bool isStillToCome(std::int64_t now) const { return validateVisitPlan(now) && now < visitAt; }
    bool isInStay(std::int64_t now) const { return validateVisitPlan(now) && visitAt <= now; }

    // Restores all but the room, as the furniture may have moved since.
    void restore(const PlayerVisitCharaEntity& stored) {
        const int currentRoom = room_id;
        PlayerVisitCharaEntity::operator=(stored);
        room_id = currentRoom;
    }
    void resetPlan() {
        sub_chara_id = position = unVisitfactor = 0;
        visitAt = leaveAt = nextCheckAt = 0;
        isLoveFilled = isNotified = false;
    }
};
