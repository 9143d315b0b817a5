#include "DataModel/CasinoCharaEntity.h"
#include "DataModel/CasinoCostEntity.h"
#include "DataModel/CasinoExchangeItemEntity.h"
#include "DataModel/CasinoParamEntity.h"
#include "DataModel/CasinoStoryDetailEntity.h"
#include "DataModel/CasinoTermEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/FeverTurnDetailEntity.h"
#include "DataModel/FeverTurnEntity.h"
#include "DataModel/PictureEntity.h"
#include "DataModel/PictureProbDetailEntity.h"
#include "DataModel/PictureProbEntity.h"
#include "DataModel/SlotCharaEntity.h"

MASTER_TABLES(casinoTables, PictureEntity, PictureProbEntity, PictureProbDetailEntity, SlotCharaEntity, FeverTurnEntity,
              FeverTurnDetailEntity, CasinoTermEntity, CasinoCostEntity, CasinoCharaEntity, CasinoExchangeItemEntity,
              CasinoParamEntity, CasinoStoryDetailEntity)
