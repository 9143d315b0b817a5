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
#include "DataModel/Event/PlayerUnpaidPlaceEntity.h"

PLAYER_TABLE(PlayerEventEntity)
PLAYER_TABLE(PlayerEventCharaEntity)
PLAYER_TABLE(PlayerEventStoryEntity)
PLAYER_TABLE(PlayerUnpaidPlaceEntity)
PLAYER_TABLE(PlayerDungeonDiceBattleEntity)
PLAYER_TABLE(PlayerDungeonHistoryEntity)
PLAYER_TABLE(PlayerCasinoEntity)
PLAYER_TABLE(PlayerCasinoExchangeItemEntity)
PLAYER_TABLE(PlayerCasinoStoryEntity)
PLAYER_TABLE(PlayerCollaboEntity)
