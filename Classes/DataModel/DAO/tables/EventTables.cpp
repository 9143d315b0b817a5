#include "DataModel/DAO/CompileTables.h"
#include "DataModel/EventBaseEntity.h"
#include "DataModel/EventCommonParamEntity.h"
#include "DataModel/EventExchangeItemEntity.h"
#include "DataModel/EventFurnitureEntity.h"
#include "DataModel/EventGachaEntity.h"
#include "DataModel/EventItemRewardEntity.h"
#include "DataModel/EventMaintenanceEntity.h"
#include "DataModel/EventMapEntity.h"
#include "DataModel/EventMapParamEntity.h"
#include "DataModel/EventMapV2ParamEntity.h"
#include "DataModel/EventNGUserNameEntity.h"
#include "DataModel/EventRankRewardEntity.h"
#include "DataModel/EventSquareEntity.h"
#include "DataModel/EventStoryDetailEntity.h"
#include "DataModel/EventStoryEntity.h"
#include "DataModel/EventWordParamEntity.h"
#include "DataModel/Gacha10BonusEntity.h"
#include "DataModel/GachaBaseEntity.h"
#include "DataModel/GachaBonusEntity.h"
#include "DataModel/GachaItemEntity.h"
#include "DataModel/ReceiptInfoEntity.h"
#include "DataModel/SearchPathEntity.h"
#include "DataModel/StepGachaBaseEntity.h"
#include "DataModel/StepGachaBonusItemEntity.h"
#include "DataModel/StepGachaItemProbEntity.h"
#include "DataModel/VirtualCoinBonusBaseEntity.h"
#include "DataModel/VirtualCoinBonusItemEntity.h"
#include "DataModel/VirtualCoinEntity.h"
#include "DataModel/VirtualCoinSaleEntity.h"

MASTER_TABLES(eventTables, VirtualCoinEntity, VirtualCoinSaleEntity, VirtualCoinBonusBaseEntity,
              VirtualCoinBonusItemEntity, GachaBaseEntity, GachaItemEntity, GachaBonusEntity, StepGachaBaseEntity,
              StepGachaBonusItemEntity, StepGachaItemProbEntity, Gacha10BonusEntity, EventBaseEntity, ReceiptInfoEntity,
              EventGachaEntity, EventMapEntity, EventMapParamEntity, EventMapV2ParamEntity, EventSquareEntity,
              SearchPathEntity, EventItemRewardEntity, EventRankRewardEntity, EventExchangeItemEntity, EventStoryEntity,
              EventStoryDetailEntity, EventCommonParamEntity, EventWordParamEntity, EventFurnitureEntity,
              EventMaintenanceEntity, EventNGUserNameEntity)
