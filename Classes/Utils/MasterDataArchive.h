#pragma once
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/VersionInfoEntity.h"
#include "engine/io/Files.h"
#include <optional>

// One of the eleven archives in which the master data comes from the storage server. The first holds the versions of
// the others; the player's record holds the versions that are installed.
struct MasterArchive {
    kMasterType type;
    const char* name;
    int VersionInfoEntity::* wanted;
    int PlayerEntity::* stored;
    std::string versionColumn() const;  // of `stored`, in the player's table
};
const std::vector<MasterArchive>& versionedMasterArchives();  // all but the first

// The versions in the first archive; nullopt before its import.
std::optional<VersionInfoEntity> masterVersions();

std::string masterArchiveUrl(kMasterType archive);
// Unpacks a downloaded archive and replaces its tables. With them the player's record in the file gets their version,
// the one that the first archive told. Returns false, and keeps the old tables and version, when the archive is
// unusable.
bool parseMasterData(kMasterType archive, const engine::Bytes& download);
bool isAnyMasterArchiveOutdated(const PlayerEntity& player);
