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

// Reads the tables into memory. Returns the names of those that could not be read.
static Texts cache(const std::vector<db::Table*>& tables) {
    Texts unread;
    std::optional<Transaction> together(std::in_place);  // opening the file takes longer than reading a table
    for (db::Table* table : tables) {
        if (table->createCache()) continue;
        unread.push_back(table->name());
        together.reset();  // after a damaged page, this connection reads nothing more
    }
    if (together) together->commit();
    return unread;
}

static int replace(db::Table* table, const ParsedArchive& archive) {
    const auto rows = [&](const char* what) -> const std::vector<Texts>& {
        static const std::vector<Texts> none;
        const auto found = archive.find(table->name() + what);
        return found == archive.end() ? none : found->second;
    };
    table->initParam(table->name(), rows("Structure"));
    int code = table->dropTable();
    if (code == 0) code = table->createTable();
    if (code == 0) code = table->insertParseData(rows("Detail"));
    return code;
}

static bool replaceAll(kMasterType type, const ParsedArchive& archive) {
    return std::ranges::all_of(masterTables(type), [&](db::Table* table) { return replace(table, archive) == 0; });
}

int importMasterTables(kMasterType type, const ParsedArchive& archive, const std::function<void()>& store) {
    Transaction import;
    if (replaceAll(type, archive) && store) store();
    const int code = import.commit();
    if (code != 0 && code != db::heldBack) return code;
    for (db::Table* table : masterTables(type)) table->forgetCache();
    return 0;
}

Texts cacheMasterData() {
    std::vector<db::Table*> all;
    for (const auto& [archive, part] : tablesByArchive()) all.insert(all.end(), part.begin(), part.end());
    return cache(all);
}
