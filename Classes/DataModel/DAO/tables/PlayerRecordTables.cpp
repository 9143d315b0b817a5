#include "DataModel/DAO/CompileTables.h"
#include "DataModel/DAO/Connection.h"
#include "DataModel/PlayerAlbumCharaEntity.h"
#include "DataModel/PlayerAnnounceEntity.h"
#include "DataModel/PlayerCharaEntity.h"
#include "DataModel/PlayerCharaStoryEntity.h"
#include "DataModel/PlayerDataMigrationEntity.h"
#include "DataModel/PlayerEntity.h"
#include "DataModel/PlayerGoalSpecialStoryEntity.h"
#include "DataModel/PlayerGoalStoryEntity.h"
#include "DataModel/PlayerLimitedStoryEntity.h"
#include "DataModel/PlayerNotiEntity.h"
#include "DataModel/PlayerPersonalAnnounceEntity.h"
#include <sqlite3.h>

template <> int PlayerDAO<PlayerEntity>::updateData(const PlayerEntity& player) {
    if (player.id == 1) return updateRow(&player, 1);
    return db::Connection().check(SQLITE_MISMATCH);  // a record that was never read
}

PLAYER_TABLES(playerRecordTables, PlayerEntity, PlayerNotiEntity, PlayerCharaEntity, PlayerAlbumCharaEntity,
              PlayerGoalStoryEntity, PlayerGoalSpecialStoryEntity, PlayerCharaStoryEntity, PlayerLimitedStoryEntity,
              PlayerAnnounceEntity, PlayerPersonalAnnounceEntity, PlayerDataMigrationEntity)
