#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Story/CharaStoryDetailEntity.h"
#include "DataModel/Story/CharaStoryEntity.h"
#include "DataModel/Story/GoalSpecialStoryDetailEntity.h"
#include "DataModel/Story/GoalSpecialStoryEntity.h"
#include "DataModel/Story/GoalStoryDetailEntity.h"
#include "DataModel/Story/GoalStoryEntity.h"
#include "DataModel/Story/LimitedStoryDetailEntity.h"
#include "DataModel/Story/LimitedStoryEntity.h"
#include "DataModel/Story/MobCharaEntity.h"
#include "DataModel/Story/NpcEntity.h"
#include "DataModel/Story/OmikujiStoryDetailEntity.h"
#include "DataModel/Story/TutorialStoryDetailEntity.h"

MASTER_TABLES(storyTables, NpcEntity, MobCharaEntity, GoalStoryEntity, GoalSpecialStoryEntity, GoalStoryDetailEntity,
              GoalSpecialStoryDetailEntity, CharaStoryEntity, CharaStoryDetailEntity, TutorialStoryDetailEntity,
              OmikujiStoryDetailEntity, LimitedStoryEntity, LimitedStoryDetailEntity)
