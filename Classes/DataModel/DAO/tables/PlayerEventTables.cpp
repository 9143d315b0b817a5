#include "DataModel/DAO/CompileTables.h"
#include "DataModel/PlayerCasinoEntity.h"
#include "DataModel/PlayerCasinoExchangeItemEntity.h"
#include "DataModel/PlayerCasinoStoryEntity.h"
#include "DataModel/PlayerCollaboEntity.h"
#include "DataModel/PlayerDungeonDiceBattleEntity.h"
#include "DataModel/PlayerDungeonHistoryEntity.h"
#include "DataModel/PlayerEventCharaEntity.h"
#include "DataModel/PlayerEventEntity.h"
#include "DataModel/PlayerEventStoryEntity.h"

PLAYER_TABLES(playerEventTables, PlayerEventEntity, PlayerEventCharaEntity, PlayerEventStoryEntity,
              PlayerDungeonDiceBattleEntity, PlayerDungeonHistoryEntity, PlayerCasinoEntity,
              PlayerCasinoExchangeItemEntity, PlayerCasinoStoryEntity, PlayerCollaboEntity)
