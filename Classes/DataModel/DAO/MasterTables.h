#pragma once
#include "DataModel/DAO/Table.h"

// The archives with the game's content (the master data), by number.
enum class kMasterType {
    Version,
    Common,
    Sugoroku,
    Room,
    Story,
    QuizeStory,
    Event,
    Dungeon,
    Compensation,
    Casino,
    Collaboration
};

const std::vector<db::Table*>& masterTables(kMasterType archive);

// Registers a table, for MASTER_TABLE().
struct MasterTable {
    MasterTable(kMasterType archive, db::Table* table);
};

// Each table has two entries: "<table>Structure", its column names and types, and "<table>Detail", its rows.
using ParsedArchive = std::map<std::string, std::vector<Texts>>;

// Replaces the tables of one archive, in the file and in memory: all, or none when any part is unusable. `store` can
// write what must be stored together with them. 0: success.
int importMasterTables(kMasterType type, const ParsedArchive& archive, const std::function<void()>& store = {});

// false: a table cannot be read.
bool cacheMasterData();
