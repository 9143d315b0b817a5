#include "DataModel/Board/AdBuildingEntity.h"
#include "DataModel/Board/AreaEntity.h"
#include "DataModel/Board/CharaAnimEntity.h"
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Board/DiceSquareEntity.h"
#include "DataModel/Board/LuckySquareEntity.h"
#include "DataModel/Board/MysterySquareEntity.h"
#include "DataModel/Board/MysterySquareProbEntity.h"
#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Board/TripExpEntity.h"
#include "DataModel/Board/TripRewardEntity.h"
#include "DataModel/DAO/CompileTables.h"

MASTER_TABLES(sugorokuTables, DestinationEntity, AreaEntity, TripExpEntity, TripRewardEntity, LuckySquareEntity,
              MysterySquareEntity, MysterySquareProbEntity, DiceSquareEntity, CharaAnimEntity, SugorokuParamEntity,
              AdBuildingEntity)
