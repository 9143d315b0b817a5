#include "DataModel/CollaboBaseEntity.h"
#include "DataModel/CollaboCharaEntity.h"
#include "DataModel/CollaboDiceSquareEntity.h"
#include "DataModel/CollaboLoginBonusPhraseEntity.h"
#include "DataModel/CollaboStoryDetailEntity.h"
#include "DataModel/CollaboWordParamEntity.h"
#include "DataModel/DAO/CompileTables.h"

MASTER_TABLES(collaborationTables, CollaboBaseEntity, CollaboStoryDetailEntity, CollaboCharaEntity,
              CollaboDiceSquareEntity, CollaboLoginBonusPhraseEntity, CollaboWordParamEntity)
