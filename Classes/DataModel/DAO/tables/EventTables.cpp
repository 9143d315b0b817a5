#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventCommonParamEntity.h"
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "DataModel/Event/EventFurnitureEntity.h"
#include "DataModel/Event/EventGachaEntity.h"
#include "DataModel/Event/EventItemRewardEntity.h"
#include "DataModel/Event/EventMaintenanceEntity.h"
#include "DataModel/Event/EventMapEntity.h"
#include "DataModel/Event/EventMapParamEntity.h"
#include "DataModel/Event/EventMapV2ParamEntity.h"
#include "DataModel/Event/EventNGUserNameEntity.h"
#include "DataModel/Event/EventRankRewardEntity.h"
#include "DataModel/Event/EventSquareEntity.h"
#include "DataModel/Event/EventStoryDetailEntity.h"
#include "DataModel/Event/EventStoryEntity.h"
#include "DataModel/Event/EventWordParamEntity.h"
#include "DataModel/Event/ReceiptInfoEntity.h"
#include "DataModel/Game/SearchPathEntity.h"
#include "DataModel/Shop/Gacha10BonusEntity.h"
#include "DataModel/Shop/GachaBaseEntity.h"
#include "DataModel/Shop/GachaBonusEntity.h"
#include "DataModel/Shop/GachaItemEntity.h"
#include "DataModel/Shop/StepGachaBaseEntity.h"
#include "DataModel/Shop/StepGachaBonusItemEntity.h"
#include "DataModel/Shop/StepGachaItemProbEntity.h"
#include "DataModel/Shop/VirtualCoinBonusBaseEntity.h"
#include "DataModel/Shop/VirtualCoinBonusItemEntity.h"
#include "DataModel/Shop/VirtualCoinEntity.h"
#include "DataModel/Shop/VirtualCoinSaleEntity.h"

MASTER_TABLES(eventTables, VirtualCoinEntity, VirtualCoinSaleEntity, VirtualCoinBonusBaseEntity,
              VirtualCoinBonusItemEntity, GachaBaseEntity, GachaItemEntity, GachaBonusEntity, StepGachaBaseEntity,
              StepGachaBonusItemEntity, StepGachaItemProbEntity, Gacha10BonusEntity, EventBaseEntity, ReceiptInfoEntity,
              EventGachaEntity, EventMapEntity, EventMapParamEntity, EventMapV2ParamEntity, EventSquareEntity,
              SearchPathEntity, EventItemRewardEntity, EventRankRewardEntity, EventExchangeItemEntity, EventStoryEntity,
              EventStoryDetailEntity, EventCommonParamEntity, EventWordParamEntity, EventFurnitureEntity,
              EventMaintenanceEntity, EventNGUserNameEntity)
