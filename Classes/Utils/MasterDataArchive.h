#pragma once
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/VersionInfoEntity.h"
#include "engine/io/Files.h"
#include <optional>

// The master data (the tables that are the same for every player) is downloaded as eleven archives: ten with tables,
// and "version", which lists the latest versions of these ten. A MasterArchive describes one of the ten.
struct MasterArchive {
    kMasterType type;
    const char* name;
    int VersionInfoEntity::* latest;    // at the server
    int PlayerEntity::* installed;      // on this device
    std::string versionColumn() const;  // the name of the column `installed`
    int latestVersion(const VersionInfoEntity& versions) const { return versions.*latest; }
    int installedVersion(const PlayerEntity& player) const { return player.*installed; }
};
const std::vector<MasterArchive>& versionedMasterArchives();  // all archives but "version"

// nullopt before the first download.
std::optional<VersionInfoEntity> masterVersions();

std::string masterArchiveUrl(kMasterType archive);
// Replaces the tables, and stores the archive's version as installed. A broken archive changes nothing: false.
bool parseMasterData(kMasterType archive, const engine::Bytes& download);
bool isAnyMasterArchiveOutdated(const PlayerEntity& player);
