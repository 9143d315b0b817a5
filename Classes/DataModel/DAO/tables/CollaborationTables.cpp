#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Event/CollaboBaseEntity.h"
#include "DataModel/Event/CollaboCharaEntity.h"
#include "DataModel/Event/CollaboDiceSquareEntity.h"
#include "DataModel/Event/CollaboLoginBonusPhraseEntity.h"
#include "DataModel/Event/CollaboStoryDetailEntity.h"
#include "DataModel/Event/CollaboWordParamEntity.h"

MASTER_TABLES(collaborationTables, CollaboBaseEntity, CollaboStoryDetailEntity, CollaboCharaEntity,
              CollaboDiceSquareEntity, CollaboLoginBonusPhraseEntity, CollaboWordParamEntity)
