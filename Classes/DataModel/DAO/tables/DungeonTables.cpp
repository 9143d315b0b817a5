#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Dungeon/DungeonBaseEntity.h"
#include "DataModel/Dungeon/DungeonBossCharaEntity.h"
#include "DataModel/Dungeon/DungeonBossRewardDetailEntity.h"
#include "DataModel/Dungeon/DungeonBossRewardEntity.h"
#include "DataModel/Dungeon/DungeonBossRewardItemEntity.h"
#include "DataModel/Dungeon/DungeonClothesEffectEntity.h"
#include "DataModel/Dungeon/DungeonMapEntity.h"
#include "DataModel/Dungeon/DungeonMapTmxEntity.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "DataModel/Dungeon/DungeonPartyLevelEntity.h"
#include "DataModel/Dungeon/DungeonPartyVoiceEntity.h"

MASTER_TABLES(dungeonTables, DungeonParamEntity, DungeonBaseEntity, DungeonPartyLevelEntity, DungeonPartyVoiceEntity,
              DungeonMapEntity, DungeonMapTmxEntity, DungeonBossCharaEntity, DungeonClothesEffectEntity,
              DungeonBossRewardEntity, DungeonBossRewardDetailEntity, DungeonBossRewardItemEntity)
