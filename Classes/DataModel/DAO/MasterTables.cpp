#include "DataModel/DAO/MasterTables.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include <ranges>

static std::map<kMasterType, std::vector<db::Table*>>& tablesByArchive() {
    static std::map<kMasterType, std::vector<db::Table*>> all;
    return all;
}

MasterTable::MasterTable(kMasterType archive, db::Table* table) { tablesByArchive()[archive].push_back(table); }

const std::vector<db::Table*>& masterTables(kMasterType archive) { return tablesByArchive()[archive]; }

static const std::vector<Texts>& rowsOrNone(const ParsedArchive& archive, const std::string& part) {
    static const std::vector<Texts> none;
    const auto rows = archive.find(part);
    return rows == archive.end() ? none : rows->second;
}

static int replaceTable(db::Table* table, const ParsedArchive& archive) {
    table->initParam(table->name(), rowsOrNone(archive, table->name() + "Structure"));
    int code = table->dropTable();
    if (code == 0) code = table->createTable();
    if (code == 0) code = table->insertParseData(rowsOrNone(archive, table->name() + "Detail"));
    return code;
}

int importMasterTables(kMasterType type, const ParsedArchive& archive, const std::function<void()>& store) {
    Transaction transaction;
    for (db::Table* table : masterTables(type)) {
        const int code = replaceTable(table, archive);
        if (code != 0) return code;  // without commit(), all tables stay as they were
    }
    if (store) store();  // writes what has to be saved with the tables, such as the archive's version
    const int code = transaction.commit();
    // heldBack is a success, too: during a turn on the board, the game can read the new rows at once, but the file only
    // gets them when the turn ends.
    const bool isStored = code == 0 || code == db::heldBack;
    if (!isStored) return code;
    for (db::Table* table : masterTables(type)) table->forgetCache();
    return 0;
}

bool cacheMasterData() {
    Transaction transaction;  // opens the save only once, as that takes longer than reading a table
    for (const auto& tables : std::views::values(tablesByArchive()))
        for (db::Table* table : tables)
            if (!table->createCache()) return false;
    transaction.commit();
    return true;
}
