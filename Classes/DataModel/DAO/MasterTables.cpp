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

// Installs the master data from a downloaded archive.
int importMasterTables(kMasterType type, const ParsedArchive& archive, const std::function<void()>& store) {
    Transaction transaction;
    for (db::Table* table : masterTables(type)) {
        const int code = replaceTable(table, archive);
        if (code != 0) return code;  // without commit(), all tables stay as they were
    }
    if (store) store();  // writes what has to be saved with the tables, such as the archive's version
    const int code = transaction.commit();
    // During a turn on the board, a successful commit() returns heldBack, as the file only changes when the turn ends.
    // The game can read the new rows at once.
    const bool isStored = code == 0 || code == db::heldBack;
    if (!isStored) return code;
    for (db::Table* table : masterTables(type)) table->forgetCache();
    return 0;
}

// Reads the master data, the game's own content, into memory. Otherwise, each table would be read when it is first
// needed.
bool cacheMasterData() {
    Transaction transaction;  // keeps the file open, since opening it for each table would take longer than reading
    for (const auto& tables : std::views::values(tablesByArchive()))
        for (db::Table* table : tables)
            if (!table->createCache()) return false;
    transaction.commit();
    return true;
}
