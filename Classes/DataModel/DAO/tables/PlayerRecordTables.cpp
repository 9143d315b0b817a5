#include "DataModel/Album/PlayerAlbumCharaEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/DAO/Connection.h"
#include "DataModel/Game/PlayerDataMigrationEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/News/PlayerAnnounceEntity.h"
#include "DataModel/News/PlayerNotiEntity.h"
#include "DataModel/News/PlayerPersonalAnnounceEntity.h"
#include "DataModel/Party/PlayerCharaEntity.h"
#include "DataModel/Story/PlayerCharaStoryEntity.h"
#include "DataModel/Story/PlayerGoalSpecialStoryEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "DataModel/Story/PlayerLimitedStoryEntity.h"
#include <sqlite3.h>

template <> int PlayerDAO<PlayerEntity>::updateData(const PlayerEntity& player) {
    if (player.id == 1) return updateRow(&player, 1);
    return db::Connection().check(SQLITE_MISMATCH);  // this record was never read from the table
}

PLAYER_TABLES(playerRecordTables, PlayerEntity, PlayerNotiEntity, PlayerCharaEntity, PlayerAlbumCharaEntity,
              PlayerGoalStoryEntity, PlayerGoalSpecialStoryEntity, PlayerCharaStoryEntity, PlayerLimitedStoryEntity,
              PlayerAnnounceEntity, PlayerPersonalAnnounceEntity, PlayerDataMigrationEntity)
