#include "DataModel/AdBuildingEntity.h"
#include "DataModel/AreaEntity.h"
#include "DataModel/CharaAnimEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/DestinationEntity.h"
#include "DataModel/DiceSquareEntity.h"
#include "DataModel/LuckySquareEntity.h"
#include "DataModel/MysterySquareEntity.h"
#include "DataModel/MysterySquareProbEntity.h"
#include "DataModel/SugorokuParamEntity.h"
#include "DataModel/TripExpEntity.h"
#include "DataModel/TripRewardEntity.h"

MASTER_TABLES(sugorokuTables, DestinationEntity, AreaEntity, TripExpEntity, TripRewardEntity, LuckySquareEntity,
              MysterySquareEntity, MysterySquareProbEntity, DiceSquareEntity, CharaAnimEntity, SugorokuParamEntity,
              AdBuildingEntity)
