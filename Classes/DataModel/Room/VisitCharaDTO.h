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
    int charaId = 0;       // which of the party's characters the visitor is, 1 to 6; 0: unknown
    bool isAlone = false;  // whether the furniture takes only one visitor, or one set of visitors, at a time

    bool isSubChara() const { return sub_chara_id > 0; }
    // Whether a visit is planned or under way.
    bool validateVisitPlan(std::int64_t now) const { return visitAt != 0 && now < leaveAt; }
    // Whether a visit is planned, but has not begun.
    bool isStillToCome(std::int64_t now) const { return validateVisitPlan(now) && now < visitAt; }
    // Whether the visitor is in the room now.
    bool isInStay(std::int64_t now) const { return validateVisitPlan(now) && visitAt <= now; }

    // Takes over the visit from the save, except for its room: the furniture may be in another room now.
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
