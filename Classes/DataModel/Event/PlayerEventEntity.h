#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Party/CharaType.h"
#include <optional>

struct PlayerEventEntity {
    TABLE("player_event")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, event_id)
    // An event can run several times, in "openings". The first day of the present one, as 20240131; 0: the event runs
    // only once.
    COLUMN(int, opened_on)
    // The earliest opening whose reward for the final rank is still due; 0: none. For older versions of the app: newer
    // ones list all in PlayerUnpaidPlaceEntity.
    COLUMN(int, unpaid_opening)
    COLUMN(int, area_id)
    COLUMN(std::string, curr_pos, "'0,0'")
    COLUMN(int, caravan_direction)
    COLUMN(int, round_count)
    COLUMN(int, item_count)
    // In a dungeon: items from earlier openings, which do not count in the present ranking.
    COLUMN(int, old_item_count)
    // The value of opened_on for which old_item_count holds. Older versions of the app update only opened_on; then
    // nobody knows how many items are old.
    COLUMN(int, old_items_known_for)
    COLUMN(int, dice_count_in_second_map)
    COLUMN(int, doll_ticket_count)
    COLUMN(bool, has_spent_doll_tickets)
    COLUMN(bool, is_doll_ticket_received)
    COLUMN(std::string, user_name, "'ころもん'")  // in the ranking
    COLUMN(int, earned_item_reward_id)
    COLUMN(bool, is_show_event_rule_popup)
    // The player's accounts at Lobi, the ranking service, with a rank in the present opening, such as "u1,u2": one for
    // each phone.
    COLUMN(std::string, lobi_uid)
    COLUMN(std::int64_t, place_waits_since)  // since when a reward waits for the final rank; 0: none
    COLUMN(bool, is_show_first_event_story)
    COLUMN(bool, has_sent_event_participation_log)
    COLUMN(bool, has_sent_ranking_data_log)
    COLUMN(int, compensation_doll_ticket_count)
    COLUMN(int, dice_count_zero)
    COLUMN(int, floor_count, "1")                        // in the dungeon
    COLUMN(std::string, can_join_party_flags, "000000")  // see isInParty()
    COLUMN(int, curr_dungeon_map_id, Text)
    COLUMN(int, last_shown_earned_item_reward_id)
    COLUMN(bool, is_area_unseen)              // the board still has to show its name
    COLUMN(int, bonus_return_dungeon_map_id)  // the way back from a bonus area
    COLUMN(std::string, bonus_return_caravan_pos, "'0,0'")
    COLUMN(int, bonus_return_caravan_direction)
    COLUMN(int, curr_steps)  // in a dungeon: the steps that the party has taken on the current floor
    COLUMN(int, steps_left)  // when the start square stopped the party

    // Not stored: item_count when the player last saw the party's level; nullopt: no new items since.
    std::optional<int> prev_item_count;

    bool areOldItemsKnown() const { return old_items_known_for == opened_on; }
    int getScore() const { return areOldItemsKnown() ? item_count - old_item_count : item_count; }  // in the ranking

    // The last digit of can_join_party_flags is the first character's flag. Older versions stored only this one.
    bool isInParty(CharaType chara) const {
        const auto index = static_cast<std::size_t>(chara);
        return index < can_join_party_flags.size() && can_join_party_flags.rbegin()[static_cast<long>(index)] == '1';
    }
};
