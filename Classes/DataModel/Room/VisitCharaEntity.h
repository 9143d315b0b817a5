#pragma once
#include "DataModel/Game/CommonZutaUnlockEntity.h"

struct VisitCharaEntity : CommonZutaUnlockEntity {
    TABLE("visit_chara")
    COLUMN(int, id)
    COLUMN(int, furniture_id)
    COLUMN(int, clothes_id)
    COLUMN(int, set_visit_chara_id)  // visitors with the same number come together; 0: alone
    COLUMN(std::string, csb_name)
    COLUMN(std::string, position)  // a rule such as "F": see Seats
    COLUMN(int, sample_pos)        // the seat in the shop's preview
    COLUMN(int, sample_frame)
    COLUMN(float, add_love_rate)          // per minute
    COLUMN(float, steal_money_rate)       // per second
    COLUMN(std::int64_t, visit_time_min)  // in minutes
    COLUMN(std::int64_t, visit_time_max)  // in minutes
    COLUMN(float, visit_room_rate)        // in per cent: how likely a visit is, each time the game tries to plan one
    // In seconds, until the next plan if no visit could be planned, or if the player has sent the visitor away.
    COLUMN(std::int64_t, interval)
    COLUMNS_OF(CommonZutaUnlockEntity)

    const std::string& file() const { return csb_name; }
};
