#include "DataModel/Casino/PlayerCasinoEntity.h"
#include "DataModel/Casino/PlayerCasinoExchangeItemEntity.h"
#include "DataModel/Casino/PlayerCasinoStoryEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Dungeon/PlayerDungeonDiceBattleEntity.h"
#include "DataModel/Dungeon/PlayerDungeonHistoryEntity.h"
#include "DataModel/Event/PlayerCollaboEntity.h"
#include "DataModel/Event/PlayerEventCharaEntity.h"
#include "DataModel/Event/PlayerEventEntity.h"
#include "DataModel/Event/PlayerEventStoryEntity.h"

PLAYER_TABLES(playerEventTables, PlayerEventEntity, PlayerEventCharaEntity, PlayerEventStoryEntity,
              PlayerDungeonDiceBattleEntity, PlayerDungeonHistoryEntity, PlayerCasinoEntity,
              PlayerCasinoExchangeItemEntity, PlayerCasinoStoryEntity, PlayerCollaboEntity)
