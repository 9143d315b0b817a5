#pragma once
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/VersionInfoEntity.h"
#include "engine/io/Files.h"
#include <optional>

// One of the ten archives with the tables that are the same for every player. An eleventh, "version", lists their
// latest versions.
struct MasterArchive {
    kMasterType type;
    const char* name;
    int VersionInfoEntity::* latest;
    int PlayerEntity::* installed;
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
