#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Party/CharaType.h"
#include <optional>

// The player's progress in one event: where the party is, and which items and rewards the player has got. In a dungeon,
// also which characters are in the party.
struct PlayerEventEntity {
    TABLE("player_event")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, event_id)
    // An event may run several times; each run is called an opening. This is the first day of the present opening,
    // written as 20240131; 0 if the event runs only once.
    COLUMN(int, opened_on)
    // The first day of the earliest opening for which the player has yet to get the reward for the final rank; 0: none.
    // Older versions of the app only know this column. Newer versions also list all such openings in
    // PlayerUnpaidPlaceEntity.
    COLUMN(int, unpaid_opening)
    COLUMN(int, area_id)
    COLUMN(std::string, curr_pos, "'0,0'")  // "x,y"
    COLUMN(int, caravan_direction)
    COLUMN(int, round_count)
    COLUMN(int, item_count)
    COLUMN(int, dice_count_in_second_map)
    COLUMN(int, doll_ticket_count)
    COLUMN(bool, has_spent_doll_tickets)
    COLUMN(bool, is_doll_ticket_received)
    COLUMN(std::string, user_name, "'ころもん'")  // the player's name in the ranking
    COLUMN(int, earned_item_reward_id)
    COLUMN(bool, is_show_event_rule_popup)
    // The player's accounts at Lobi, the ranking service, that have a rank in the present run of the event, such as
    // "u1,u2". There may be several if the player has changed phones, as each phone has its own account.
    COLUMN(std::string, lobi_uid)
    COLUMN(std::int64_t, place_waits_since)  // since when a reward waits for the final rank; 0: no reward waits
    COLUMN(bool, is_show_first_event_story)
    COLUMN(bool, has_sent_event_participation_log)
    COLUMN(bool, has_sent_ranking_data_log)
    COLUMN(int, compensation_doll_ticket_count)
    COLUMN(int, dice_count_zero)
    COLUMN(int, floor_count, "1")                        // the current dungeon floor
    COLUMN(std::string, can_join_party_flags, "000000")  // who is in the party in the dungeon: see isInParty()
    COLUMN(int, curr_dungeon_map_id, Text)
    COLUMN(int, last_shown_earned_item_reward_id)
    COLUMN(bool, is_area_unseen)              // whether the board still has to show the name of this floor or area
    COLUMN(int, bonus_return_dungeon_map_id)  // where the party returns to from a bonus area
    COLUMN(std::string, bonus_return_caravan_pos, "'0,0'")
    COLUMN(int, bonus_return_caravan_direction)
    COLUMN(int, curr_steps)  // in a dungeon: how many steps the party has walked on this map
    COLUMN(int, steps_left)  // how many steps the party had left when the start square stopped it

    // This field is not stored. It is the item_count at the time when the player last saw the party's level; nullopt if
    // the player has got no event items since then.
    std::optional<int> prev_item_count;

    // Whether the character is in the party in the dungeon. The first character's flag is the last digit. In rows of
    // older versions, only the first character has a flag; the missing flags count as 0.
    bool isInParty(CharaType chara) const {
        const auto index = static_cast<std::size_t>(chara);
        return index < can_join_party_flags.size() && can_join_party_flags.rbegin()[static_cast<long>(index)] == '1';
    }
};
