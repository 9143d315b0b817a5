#pragma once
#include "DataModel/Room/PlayerVisitCharaEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"

// Why the last try to plan a visit failed.
enum class UnVisitFactor { None = 0, BadLuck = 2, NoSeat = 3, NoMoney = 4, NotUnlocked = 7 };

// A place for a visitor at a piece of furniture that stands in a room, and the visit that is planned for it. Its own
// character takes it, or a sub character. `position` is the visitor's seat.
struct VisitCharaDTO : PlayerVisitCharaEntity {
    VisitCharaEntity master;
    int charaId = 0;       // who wears the clothes, 1 to 6; 0: nobody any more
    bool isAlone = false;  // the furniture is for one party at a time

    bool isSubChara() const { return sub_chara_id > 0; }
    bool validateVisitPlan(long now) const { return visitAt != 0 && now < leaveAt; }  // to come, or here
    bool isInStay(long now) const { return validateVisitPlan(now) && visitAt <= now; }

    void resetPlan() {
        sub_chara_id = position = unVisitfactor = 0;
        visitAt = leaveAt = nextCheckAt = 0;
        isLoveFilled = isNotified = false;
    }
};
