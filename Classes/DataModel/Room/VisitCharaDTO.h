#pragma once
#include "DataModel/Room/PlayerVisitCharaEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"

// Why the last visit could not be planned.
enum class NoVisitReason { None = 0, BadLuck = 2, NoSeat = 3, NoMoney = 4, NotUnlocked = 7 };

// A placed piece of furniture has a slot for each visitor whom it attracts. This is such a slot, with the planned or
// present visit. A sub character, who takes money, may come in the visitor's place. `position` is the seat on the
// furniture.
struct VisitCharaDTO : PlayerVisitCharaEntity {
    VisitCharaEntity master;
    int charaId = 0;       // 1 to 6; 0: unknown
    bool isAlone = false;  // the furniture takes only one visitor, or one group that comes together, at a time

    bool isSubChara() const { return sub_chara_id > 0; }
    // Whether a visit is planned or under way.
    bool validateVisitPlan(std::int64_t now) const { return visitAt != 0 && now < leaveAt; }
    bool isStillToCome(std::int64_t now) const { return validateVisitPlan(now) && now < visitAt; }
    bool isInStay(std::int64_t now) const { return validateVisitPlan(now) && visitAt <= now; }

    // Except for the room: the furniture may be in another one now.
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
