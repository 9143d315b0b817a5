#pragma once
#include "DataModel/DAO/Table.h"

// The archives in which the master data comes, by their numbers.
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

// What an archive holds: under "<table>Structure" and "<table>Detail" the two rows of columns, and the rows of data.
using ParsedArchive = std::map<std::string, std::vector<Texts>>;

// Replaces the tables of one archive by what it brings: all of them, or none when anything in it is unusable. Only when
// this gives 0 may the player's record take over the archive's version.
int importMasterTables(kMasterType type, const ParsedArchive& archive);

// Reads all master tables into memory, and names those that could not be read.
Texts cacheMasterTables();
