#include "DataModel/CharaStoryDetailEntity.h"
#include "DataModel/CharaStoryEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/GoalSpecialStoryDetailEntity.h"
#include "DataModel/GoalSpecialStoryEntity.h"
#include "DataModel/GoalStoryDetailEntity.h"
#include "DataModel/GoalStoryEntity.h"
#include "DataModel/LimitedStoryDetailEntity.h"
#include "DataModel/LimitedStoryEntity.h"
#include "DataModel/MobCharaEntity.h"
#include "DataModel/NpcEntity.h"
#include "DataModel/OmikujiStoryDetailEntity.h"
#include "DataModel/TutorialStoryDetailEntity.h"

MASTER_TABLES(storyTables, NpcEntity, MobCharaEntity, GoalStoryEntity, GoalSpecialStoryEntity, GoalStoryDetailEntity,
              GoalSpecialStoryDetailEntity, CharaStoryEntity, CharaStoryDetailEntity, TutorialStoryDetailEntity,
              OmikujiStoryDetailEntity, LimitedStoryEntity, LimitedStoryDetailEntity)
