#pragma once
#include "DataModel/DAO/Columns.h"
#include "Utils/StringUtil.h"

enum class SubCharaType { First = 0, Second, Third, Fourth, Fifth, Sixth };
constexpr int idOf(SubCharaType chara) { return static_cast<int>(chara) + 1; }
constexpr SubCharaType subCharaOf(int id) { return static_cast<SubCharaType>(id - 1); }

// An uninvited guest of a room, who takes money unless the player sends her away.
struct SubCharaEntity {
    TABLE("sub_chara")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, description)
    COLUMN(std::int64_t, steal_money)   // for a visit
    COLUMN(std::int64_t, reward_money)  // for sending the guest away
    COLUMN(float, visit_room_factor)    // a weight, compared with the other guests
    COLUMN(std::int64_t, visit_room_time)
    COLUMN(int, album_order)
    COLUMN(std::string, voice_kick_out)

    static std::string figureOf(int id) { return PWUtils::StringUtil::format("sub_chara_sd_%02d.csb", id + 6); }
    std::string file() const { return figureOf(id); }
};
