#include "DataModel/DAO/PlayerTables.h"
#include "DataModel/DAO/Transaction.h"

static std::vector<db::Table*>& tables() {
    static std::vector<db::Table*> all;
    return all;
}

PlayerTable::PlayerTable(db::Table* table) { tables().push_back(table); }

const std::vector<db::Table*>& playerTables() { return tables(); }

int createPlayerTables() {
    Transaction transaction;
    for (db::Table* table : playerTables()) table->createTable();
    return transaction.commit();
}
