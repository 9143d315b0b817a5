#pragma once
#include "DataModel/Game/CommonZutaUnlockEntity.h"

// A visitor whom a piece of furniture can attract.
struct VisitCharaEntity : CommonZutaUnlockEntity {
    TABLE("visit_chara")
    COLUMN(int, id)
    COLUMN(int, furniture_id)
    COLUMN(int, clothes_id)
    COLUMN(int, set_visit_chara_id)  // visitors with the same value come together; 0: alone
    COLUMN(std::string, csb_name)
    COLUMN(std::string, position)  // the seats that the visitor may take: see Seats
    COLUMN(int, sample_pos)
    COLUMN(int, sample_frame)
    COLUMN(float, add_love_rate)
    COLUMN(float, steal_money_rate)
    COLUMN(std::int64_t, visit_time_min)
    COLUMN(std::int64_t, visit_time_max)
    COLUMN(float, visit_room_rate)  // chance in percent
    COLUMN(std::int64_t, interval)
    COLUMNS_OF(CommonZutaUnlockEntity)

    const std::string& file() const { return csb_name; }
};
