#include "DataModel/DAO/CompileTables.h"
#include "DataModel/DungeonBaseEntity.h"
#include "DataModel/DungeonBossCharaEntity.h"
#include "DataModel/DungeonBossRewardDetailEntity.h"
#include "DataModel/DungeonBossRewardEntity.h"
#include "DataModel/DungeonBossRewardItemEntity.h"
#include "DataModel/DungeonClothesEffectEntity.h"
#include "DataModel/DungeonMapEntity.h"
#include "DataModel/DungeonMapTmxEntity.h"
#include "DataModel/DungeonParamEntity.h"
#include "DataModel/DungeonPartyLevelEntity.h"
#include "DataModel/DungeonPartyVoiceEntity.h"

MASTER_TABLES(dungeonTables, DungeonParamEntity, DungeonBaseEntity, DungeonPartyLevelEntity, DungeonPartyVoiceEntity,
              DungeonMapEntity, DungeonMapTmxEntity, DungeonBossCharaEntity, DungeonClothesEffectEntity,
              DungeonBossRewardEntity, DungeonBossRewardDetailEntity, DungeonBossRewardItemEntity)
