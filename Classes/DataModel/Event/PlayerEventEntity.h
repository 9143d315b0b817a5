#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Party/CharaType.h"
#include <optional>

// The player's progress in one event.
struct PlayerEventEntity {
    TABLE("player_event")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, event_id)
    // An event may run several times; each run is called an opening. This is the first day of the present one, as
    // 20240131; 0 if the event runs only once.
    COLUMN(int, opened_on)
    // The first day of the earliest opening whose reward for the final rank is still due; 0: none. Older versions of
    // the app only know this column. Newer ones also list all such openings in PlayerUnpaidPlaceEntity.
    COLUMN(int, unpaid_opening)
    COLUMN(int, area_id)
    COLUMN(std::string, curr_pos, "'0,0'")  // "x,y"
    COLUMN(int, caravan_direction)
    COLUMN(int, round_count)
    COLUMN(int, item_count)
    // In a dungeon: how many of the items are from earlier openings. These do not count in the present one's ranking.
    COLUMN(int, old_item_count)
    COLUMN(int, old_items_known_for)  // the opening for which old_item_count holds: older versions do not update it
    COLUMN(int, dice_count_in_second_map)
    COLUMN(int, doll_ticket_count)
    COLUMN(bool, has_spent_doll_tickets)
    COLUMN(bool, is_doll_ticket_received)
    COLUMN(std::string, user_name, "'ころもん'")  // in the ranking
    COLUMN(int, earned_item_reward_id)
    COLUMN(bool, is_show_event_rule_popup)
    // The player's accounts at Lobi, the ranking service, that have a rank in the present opening, such as "u1,u2".
    // Each phone that the player has used has its own account.
    COLUMN(std::string, lobi_uid)
    COLUMN(std::int64_t, place_waits_since)  // since when a reward waits for the final rank; 0: none does
    COLUMN(bool, is_show_first_event_story)
    COLUMN(bool, has_sent_event_participation_log)
    COLUMN(bool, has_sent_ranking_data_log)
    COLUMN(int, compensation_doll_ticket_count)
    COLUMN(int, dice_count_zero)
    COLUMN(int, floor_count, "1")                        // in the dungeon
    COLUMN(std::string, can_join_party_flags, "000000")  // in the dungeon: see isInParty()
    COLUMN(int, curr_dungeon_map_id, Text)
    COLUMN(int, last_shown_earned_item_reward_id)
    COLUMN(bool, is_area_unseen)              // whether the board still has to show the name of this floor or area
    COLUMN(int, bonus_return_dungeon_map_id)  // where the party returns to from a bonus area
    COLUMN(std::string, bonus_return_caravan_pos, "'0,0'")
    COLUMN(int, bonus_return_caravan_direction)
    COLUMN(int, curr_steps)  // in a dungeon: on this map
    COLUMN(int, steps_left)  // when the start square stopped the party

    // Not stored: the item_count when the player last saw the party's level; nullopt if no event items have come since
    // then.
    std::optional<int> prev_item_count;

    bool areOldItemsKnown() const { return old_items_known_for == opened_on; }
    int getScore() const { return areOldItemsKnown() ? item_count - old_item_count : item_count; }  // in the ranking

    // In the dungeon. The first character's flag is the last digit. In rows of older versions, it is the only one; the
    // missing flags count as 0.
    bool isInParty(CharaType chara) const {
        const auto index = static_cast<std::size_t>(chara);
        return index < can_join_party_flags.size() && can_join_party_flags.rbegin()[static_cast<long>(index)] == '1';
    }
};
