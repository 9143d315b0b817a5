#pragma once
#include "DataModel/DAO/Columns.h"

// The table has one row.
struct RoomParamEntity {
    TABLE("room_param")
    COLUMN(int, id)
    COLUMN(int, love_rate_max)
    COLUMN(int, love_rate_max_at_once)  // in one visit
    COLUMN(int, stroke_add_love_rate)
    COLUMN(std::string, shop_sold_out_comment)
    COLUMN(std::string, item_sold_out_comment)
    COLUMN(std::string, gacha_start_comment)
    COLUMN(std::string, gacha10_start_comment)
    COLUMN(std::string, buy_furniture_comment)
    COLUMN(std::string, buy_room_cooment)
    COLUMN(std::string, buy_room_extend_comment)
    COLUMN(std::string, buy_coin_comment)
    COLUMN(std::string, buy_coin_sale_comment)
    COLUMN(std::string, buy_coin_sale_limit_comment)
    COLUMN(std::string, pcoin_lack_text)
    COLUMN(int, purchase_coin_appeal_count)
    COLUMN(int, purchase_coin_appeal_interval)
    COLUMN(int, chara_visit_wait_min)
    COLUMN(int, chara_visit_wait_max)
    COLUMN(float, sub_chara_visit_rate)
    COLUMN(float, sub_chara_visit_to_set_rate)
    COLUMN(int, sub_chara_visit_wait_min)
    COLUMN(int, sub_chara_visit_wait_max)
    COLUMN(std::int64_t, sub_chara_visit_interval)
    COLUMN(int, rec_max_sec)  // the longest film of a room
    COLUMN(int, minimum_chara_visit_money)
};
