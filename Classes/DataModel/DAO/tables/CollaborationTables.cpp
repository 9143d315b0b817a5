#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Event/CollaboBaseEntity.h"
#include "DataModel/Event/CollaboCharaEntity.h"
#include "DataModel/Event/CollaboDiceSquareEntity.h"
#include "DataModel/Event/CollaboLoginBonusPhraseEntity.h"
#include "DataModel/Event/CollaboStoryDetailEntity.h"
#include "DataModel/Event/CollaboWordParamEntity.h"

MASTER_TABLE(Collaboration, CollaboBaseEntity)
MASTER_TABLE(Collaboration, CollaboStoryDetailEntity)
MASTER_TABLE(Collaboration, CollaboCharaEntity)
MASTER_TABLE(Collaboration, CollaboDiceSquareEntity)
MASTER_TABLE(Collaboration, CollaboLoginBonusPhraseEntity)
MASTER_TABLE(Collaboration, CollaboWordParamEntity)
