#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "Utils/StringUtil.h"

enum class EventType { Ordinary, Mini, Dungeon };

// Other code checks these fields, never the type of an event.
struct EventKind {
    // The final rank brings doll tickets, which buy dolls (furniture) and clothes. The ranking's maintenance closes the
    // event, too.
    bool hasRanking;
    bool hasGacha;   // open as long as the event is
    bool hasFloors;  // takes place in a dungeon
};

// An event runs while its schedule is open.
struct EventBaseEntity : CommonUnlockEntity {
    TABLE("event_base")
    COLUMN(int, id)
    COLUMN(EventType, event_type)
    COLUMN(std::string, lobi_id)  // the event's id at Lobi, the ranking service
    COLUMN(int, gacha_id)
    COLUMN(int, start_area_id)
    COLUMN(std::string, start_pos)  // "x,y"
    COLUMN(int, start_caravan_direction)
    COLUMN(int, item_count_factor)    // event items for each step
    COLUMN(int, round_reward_factor)  // the n-th lap gives n times so many event items
    COLUMN(int, round_count_limit)    // later laps give no more than this lap
    COLUMN(int, first_event_story_id)
    COLUMN(std::string, first_event_story_title)
    COLUMN(int, loop_reward_interval)
    COLUMN(std::string, exchange_ticket_image)
    COLUMN(std::string, exchange_ticket_line_image)
    COLUMN(std::string, event_item_image)
    COLUMN(std::string, event_topic_image)
    COLUMN(std::string, chara_select_bg)
    COLUMN(std::string, banner_image)
    COLUMN(std::string, banner_image_small)
    COLUMN(std::string, event_rule_image)
    COLUMN(std::string, banner_background_color)  // RRGGBB, like the next three
    COLUMN(std::string, banner_title_color)
    COLUMN(std::string, banner_term_color)
    COLUMN(std::string, banner_outline_color)
    COLUMN(std::string, all_exchange_title)
    COLUMN(std::string, all_exchange_desc)
    COLUMN(int, all_exchange_rarity)
    COLUMN(std::string, all_exchange_clothes_title)
    COLUMN(std::string, all_exchange_clothes_desc)
    COLUMN(std::string, eve_item_name)
    COLUMN(std::string, counter_suffix)  // after a number of event items, such as "個"
    COLUMN(std::string, story_list_title)
    COLUMN(std::string, bgm)
    COLUMN(int, validate_version)
    COLUMN(bool, is_invalid)
    COLUMN(bool, show_on_exchange)
    COLUMN(int, bg_effect_group)
    COLUMNS_OF(CommonUnlockEntity)

    // The first sprite sheet for the event's board.
    std::string file() const { return PWUtils::StringUtil::format("e%03d_v2_01.plist", id); }

    EventKind kind() const {
        switch (event_type) {
        case EventType::Mini: return {.hasRanking = false, .hasGacha = false, .hasFloors = false};
        case EventType::Dungeon: return {.hasRanking = true, .hasGacha = true, .hasFloors = true};
        default: return {.hasRanking = true, .hasGacha = true, .hasFloors = false};
        }
    }
};
