#include "DataModel/DAO/MasterTables.h"
#include "DataModel/DAO/Transaction.h"

// Each is defined by a MASTER_TABLES line.
std::vector<db::Table*> versionTables(), commonTables(), sugorokuTables(), roomTables(), storyTables(),
    quizeStoryTables(), eventTables(), dungeonTables(), compensationTables(), casinoTables(), collaborationTables();

std::vector<db::Table*> masterTables(kMasterType archive) {
    static constexpr std::vector<db::Table*> (*tables[])() = {
        versionTables, commonTables,  sugorokuTables,     roomTables,   storyTables,        quizeStoryTables,
        eventTables,   dungeonTables, compensationTables, casinoTables, collaborationTables};
    return tables[static_cast<int>(archive)]();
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

int importMasterTables(kMasterType type, const ParsedArchive& archive) {
    const std::vector<db::Table*> tables = masterTables(type);
    Transaction import;
    for (db::Table* table : tables)
        if (replace(table, archive) != 0) break;
    const int code = import.commit();
    // Refresh the cache: the start-up compares these versions next, and runs again on every return to the title.
    if (code == 0 && type == kMasterType::Version) tables[0]->createCache();
    return code;
}

Texts cacheMasterTables() {
    Texts names;
    std::optional<Transaction> together(std::in_place);  // opening the file takes longer than reading a table
    for (int type = 0; type <= static_cast<int>(kMasterType::Collaboration); ++type)
        for (db::Table* table : masterTables(static_cast<kMasterType>(type))) {
            if (table->createCache()) continue;
            names.push_back(table->name());
            together.reset();  // after a damaged page, this connection reads nothing more
        }
    return names;
}
