#include "DataModel/DAO/MasterTables.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include <algorithm>

static std::map<kMasterType, std::vector<db::Table*>>& tablesByArchive() {
    static std::map<kMasterType, std::vector<db::Table*>> all;
    return all;
}

MasterTable::MasterTable(kMasterType archive, db::Table* table) { tablesByArchive()[archive].push_back(table); }

const std::vector<db::Table*>& masterTables(kMasterType archive) { return tablesByArchive()[archive]; }

// Reads master tables from the file into memory. Returns the names of those that could not be read.
static Texts readIntoMemory(const std::vector<db::Table*>& tables) {
    Texts unreadable;
    // All tables are read by one connection, since opening the file takes longer than reading a table.
    std::optional<Transaction> transaction(std::in_place);
    for (db::Table* table : tables) {
        const bool isRead = table->createCache();
        if (isRead) continue;
        unreadable.push_back(table->name());
        // After a damaged page, a connection cannot read any more. So each further table opens its own.
        transaction.reset();
    }
    if (transaction) transaction->commit();
    return unreadable;
}

// Creates the table anew, with the columns and rows from the archive. Returns 0 on success.
static int replaceTable(db::Table* table, const ParsedArchive& archive) {
    static const std::vector<Texts> nothing;
    const auto partOfArchive = [&](const char* suffix) -> const std::vector<Texts>& {
        const auto part = archive.find(table->name() + suffix);
        return part == archive.end() ? nothing : part->second;
    };
    table->initParam(table->name(), partOfArchive("Structure"));  // sets the columns
    int code = table->dropTable();
    if (code == 0) code = table->createTable();
    if (code == 0) code = table->insertParseData(partOfArchive("Detail"));
    return code;
}

// Replaces all tables of a downloaded archive, or none if one fails. Returns 0 on success.
int importMasterTables(kMasterType type, const ParsedArchive& archive, const std::function<void()>& store) {
    Transaction import;
    const bool isReplaced =
        std::ranges::all_of(masterTables(type), [&](db::Table* table) { return replaceTable(table, archive) == 0; });
    // `store` writes what has to be saved together with the tables, such as the archive's version.
    if (isReplaced && store) store();
    const int code = import.commit();                 // fails, and stores nothing, when a table could not be replaced
    const bool isStoredLater = code == db::heldBack;  // the import is stored at the end of the turn on the board
    if (code != 0 && !isStoredLater) return code;
    for (db::Table* table : masterTables(type)) table->forgetCache();  // the next access reads the new rows
    return 0;
}

Texts cacheMasterData() {
    std::vector<db::Table*> all;
    for (const auto& [archive, part] : tablesByArchive()) all.insert(all.end(), part.begin(), part.end());
    return readIntoMemory(all);
}
