#pragma once
#include "DataModel/DAO/Table.h"

// The master data, which is the game's content in tables, is downloaded in these archives. The values are the archives'
// numbers.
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

// Registers a table: see MASTER_TABLE().
struct MasterTable {
    MasterTable(kMasterType archive, db::Table* table);
};

// The contents of an archive: "<table>Structure" holds the column names and types, "<table>Detail" the data rows.
using ParsedArchive = std::map<std::string, std::vector<Texts>>;

// Replaces the tables of one archive by its contents, in the file and in memory: all tables, or none when any part of
// the archive is unusable. `store` may write something that has to be stored together with the tables, or not at all.
// Returns 0 on success.
int importMasterTables(kMasterType type, const ParsedArchive& archive, const std::function<void()>& store = {});

// Returns false if a table cannot be read.
bool cacheMasterData();
