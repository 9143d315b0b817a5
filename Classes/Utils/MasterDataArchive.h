#pragma once
#include "DataModel/DAO/MasterTables.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Game/VersionInfoEntity.h"
#include "engine/io/Files.h"
#include <optional>

// The game's content comes from the storage server as eleven archives. The first tells the versions of the others; the
// player's record knows which ones are here.
struct MasterArchive {
    kMasterType type;
    const char* name;
    int VersionInfoEntity::*wanted;
    int PlayerEntity::*stored;
};
const std::vector<MasterArchive>& versionedMasterArchives();  // all but the first

std::string masterArchiveUrl(kMasterType archive);
// Unpacks an archive as it was downloaded, and replaces its tables. False: it is unusable, and the old ones stay.
bool parseMasterData(kMasterType archive, const engine::Bytes& download);
std::optional<VersionInfoEntity> readImportedVersions();  // anew, from the first archive's table
bool isAnyMasterArchiveOutdated(const PlayerEntity& player);
// Takes out the master tables that cannot be read, and has the next download fetch everything.
void discardDamagedMasterData(PlayerEntity& player);
