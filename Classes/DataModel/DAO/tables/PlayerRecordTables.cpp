#include "DataModel/Album/PlayerAlbumCharaEntity.h"
#include "DataModel/DAO/CompileTables.h"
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
#include "engine/base/Log.h"
#include <sqlite3.h>

template <> int PlayerDAO<PlayerEntity>::updateData(const PlayerEntity& player) {
    if (player.id == 1) return updateRows({{1, &player}});
    engine::logFailedCheck(Operation::current());  // the table's only row has the id 1
    return SQLITE_MISMATCH;
}

PLAYER_TABLE(PlayerEntity)
PLAYER_TABLE(PlayerNotiEntity)
PLAYER_TABLE(PlayerCharaEntity)
PLAYER_TABLE(PlayerAlbumCharaEntity)
PLAYER_TABLE(PlayerGoalStoryEntity)
PLAYER_TABLE(PlayerGoalSpecialStoryEntity)
PLAYER_TABLE(PlayerCharaStoryEntity)
PLAYER_TABLE(PlayerLimitedStoryEntity)
PLAYER_TABLE(PlayerAnnounceEntity)
PLAYER_TABLE(PlayerPersonalAnnounceEntity)
PLAYER_TABLE(PlayerDataMigrationEntity)
