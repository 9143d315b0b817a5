#pragma once
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/VersionInfoEntity.h"
#include "engine/io/Files.h"
#include <optional>

// The master data (the tables that are the same for every player) is downloaded as eleven archives. Ten of them have
// the tables. The archive "version" has the latest versions of these ten. A MasterArchive describes one of the ten.
struct MasterArchive {
    kMasterType type;
    const char* name;
    int VersionInfoEntity::* latest;    // the archive's version at the server
    int PlayerEntity::* installed;      // the version on this device
    std::string versionColumn() const;  // the name of the column `installed`
    int latestVersion(const VersionInfoEntity& versions) const { return versions.*latest; }
    int installedVersion(const PlayerEntity& player) const { return player.*installed; }
};
const std::vector<MasterArchive>& versionedMasterArchives();  // all archives but "version"

// As listed in the archive "version"; nullopt before its first download.
std::optional<VersionInfoEntity> masterVersions();

std::string masterArchiveUrl(kMasterType archive);
// Replaces the tables by those of the archive, and stores its version as installed. When the archive is broken, returns
// false and changes nothing.
bool parseMasterData(kMasterType archive, const engine::Bytes& download);
bool isAnyMasterArchiveOutdated(const PlayerEntity& player);
