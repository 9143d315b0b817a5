#pragma once
#include "DataModel/DAO/Columns.h"

// An action of the player or the game, kept for later questions. A doll is furniture that only an event gives.
struct PlayerActionLogEntity {
    enum Type {
        DollSale = 1,             // param: the event
        SlotResult = 2,           // param: the SlotLotteryService::Result, param2: the player's medals
        ItemRecall = 3,           // param: the type of the goods
        CaravanFixed = 4,         // param: the event, param2: the character that was missing in the party
        DollTicketsSaved = 5,     // param: the event, param2: 1 if only stored at the end of the turn
        DollTicketsReceived = 7,  // param: the gift's event, param2: the event that gets the tickets
    };

    TABLE("player_action_log")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, type)
    COLUMN(std::int64_t, param)  // see the enum Type
    COLUMN(std::int64_t, consumed_at)
    COLUMN(std::string, consumed_date, "''")  // the same in Japan's time zone
    COLUMN(std::int64_t, param2)
};
