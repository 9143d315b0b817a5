#pragma once
#include "DataModel/DAO/Columns.h"

// An action that the game has to remember, such as a sale of dolls (furniture from an event).
struct PlayerActionLogEntity {
    enum Type {
        DollSale = 1,
        SlotResult = 2,
        ItemRecall = 3,
        CaravanFixed = 4,
        DollTicketsSaved = 5,
        DollTicketsReceived = 7,
    };

    TABLE("player_action_log")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, type)
    COLUMN(std::int64_t, param)  // its meaning depends on the type; the same is true of param2
    COLUMN(std::int64_t, consumed_at)
    COLUMN(std::string, consumed_date, "''")  // the same time as a text, in Japan's time zone
    COLUMN(std::int64_t, param2)
};
