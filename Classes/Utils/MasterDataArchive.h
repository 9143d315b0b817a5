#pragma once
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/VersionInfoEntity.h"
#include "engine/io/Files.h"
#include <optional>

// The master data is downloaded as eleven archives. One of them, "version", holds the latest versions of the others.
// This describes one of the others.
struct MasterArchive {
    kMasterType type;
    const char* name;
    int VersionInfoEntity::* wanted;    // its latest version
    int PlayerEntity::* stored;         // the version that is installed
    std::string versionColumn() const;  // the column for `stored` in the player's table
};
const std::vector<MasterArchive>& versionedMasterArchives();  // the ten others

// The content of "version"; nullopt before it has been downloaded for the first time.
std::optional<VersionInfoEntity> masterVersions();

std::string masterArchiveUrl(kMasterType archive);
// Replaces the tables of a downloaded archive, and notes its version as installed. When the archive is broken, returns
// false and changes nothing.
bool parseMasterData(kMasterType archive, const engine::Bytes& download);
bool isAnyMasterArchiveOutdated(const PlayerEntity& player);
