#pragma once
#include "DataModel/DAO/Columns.h"
#include <optional>

// The player's progress in one event: place on its board, items, rewards, and the party in its dungeon.
struct PlayerEventEntity {
    TABLE("player_event")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, event_id)
    COLUMN(int, opened_on)  // an event can open several times: the day on which this began, as 20240131; 0: only once
    COLUMN(int, unpaid_opening)  // only for older apps: the first opening in PlayerUnpaidPlaceEntity; 0: none
    COLUMN(int, area_id)
    COLUMN(std::string, curr_pos, "'0,0'")  // "x,y"
    COLUMN(int, caravan_direction)
    COLUMN(int, round_count)
    COLUMN(int, item_count)
    COLUMN(int, dice_count_in_second_map)
    COLUMN(int, doll_ticket_count)
    COLUMN(bool, has_spent_doll_tickets)
    COLUMN(bool, is_doll_ticket_received)
    COLUMN(std::string, user_name, "'ころもん'")  // in the ranking
    COLUMN(int, earned_item_reward_id)
    COLUMN(bool, is_show_event_rule_popup)
    COLUMN(std::string, lobi_uid)  // the ranking's accounts that have a place in this opening, one a phone: "u1,u2"
    COLUMN(std::int64_t, place_waits_since)  // since when a reward waits for an account's answer; 0: none does
    COLUMN(bool, is_show_first_event_story)
    COLUMN(bool, has_sent_event_participation_log)
    COLUMN(bool, has_sent_ranking_data_log)
    COLUMN(int, compensation_doll_ticket_count)
    COLUMN(int, dice_count_zero)
    COLUMN(int, floor_count, "1")                        // the current dungeon floor
    COLUMN(std::string, can_join_party_flags, "000000")  // see canJoinParty
    COLUMN(int, curr_dungeon_map_id, Text)
    COLUMN(int, last_shown_earned_item_reward_id)
    COLUMN(bool, is_area_unseen)  // the party has come to this floor or area, whose name is still to be shown
    COLUMN(int, bonus_return_dungeon_map_id)  // with the next two: the return point from a bonus area
    COLUMN(std::string, bonus_return_caravan_pos, "'0,0'")
    COLUMN(int, bonus_return_caravan_direction)
    COLUMN(int, curr_steps)
    COLUMN(int, steps_left)  // of a throw that the start square has interrupted

    // Not stored: the item_count when the player last saw the party's level; empty if no items have come since.
    std::optional<int> prev_item_count;

    // Whether a character, 0 to 5, may join the party in the dungeon. The first character's flag is the last digit.
    // Rows of older builds have only that digit; the missing ones count as 0.
    bool canJoinParty(std::size_t chara) const {
        return chara < can_join_party_flags.size() && can_join_party_flags.rbegin()[static_cast<long>(chara)] == '1';
    }
};
