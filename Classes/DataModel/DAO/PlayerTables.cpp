#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/DAO/Transaction.h"

// Each is defined by a PLAYER_TABLES line.
std::vector<db::Table*> playerRecordTables(), playerRoomTables(), playerItemTables(), playerEventTables();

std::vector<db::Table*> playerTables() {
    std::vector<db::Table*> all;
    for (auto* tables : {playerRecordTables, playerRoomTables, playerItemTables, playerEventTables})
        for (db::Table* table : tables()) all.push_back(table);
    return all;
}

int createPlayerTables() {
    Transaction whole;
    for (db::Table* table : playerTables()) table->createTable();
    return whole.commit();
}
