#pragma once
#include "DataModel/DAO/Table.h"

// The archives that the master data is divided into. The values are the archives' numbers.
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

// The tables of one archive.
std::vector<db::Table*> masterTables(kMasterType archive);

// The contents of an archive: "<table>Structure" holds the column names and types, "<table>Detail" the data rows.
using ParsedArchive = std::map<std::string, std::vector<Texts>>;

// Replaces the tables of one archive with its contents: all of them, or none when anything in it is unusable. Store the
// archive's version in the player's record only when this returns 0.
int importMasterTables(kMasterType type, const ParsedArchive& archive);

// Reads all master tables into memory. Returns the names of those that could not be read.
Texts cacheMasterTables();
