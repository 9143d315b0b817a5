#pragma once
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/VersionInfoEntity.h"
#include "engine/io/Files.h"
#include <optional>

// The master data is downloaded as eleven archives: ten with tables, and "version" with the latest versions of these
// ten. This is one of the ten.
struct MasterArchive {
    kMasterType type;
    const char* name;
    int VersionInfoEntity::* latest;    // the column that has the archive's latest version
    int PlayerEntity::* installed;      // the column that has the version on this device
    std::string versionColumn() const;  // the name of the column `installed`
};
const std::vector<MasterArchive>& versionedMasterArchives();  // all ten

// The content of "version": the latest versions. Nullopt before it has been downloaded for the first time.
std::optional<VersionInfoEntity> masterVersions();

std::string masterArchiveUrl(kMasterType archive);
// Replaces the tables by those in a downloaded archive, and stores its version as installed. When the archive is
// broken, returns false and changes nothing.
bool parseMasterData(kMasterType archive, const engine::Bytes& download);
bool isAnyMasterArchiveOutdated(const PlayerEntity& player);
