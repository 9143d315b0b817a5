#include "DataModel/Casino/CasinoCharaEntity.h"
#include "DataModel/Casino/CasinoCostEntity.h"
#include "DataModel/Casino/CasinoExchangeItemEntity.h"
#include "DataModel/Casino/CasinoParamEntity.h"
#include "DataModel/Casino/CasinoStoryDetailEntity.h"
#include "DataModel/Casino/CasinoTermEntity.h"
#include "DataModel/Casino/FeverTurnDetailEntity.h"
#include "DataModel/Casino/FeverTurnEntity.h"
#include "DataModel/Casino/PictureEntity.h"
#include "DataModel/Casino/PictureProbDetailEntity.h"
#include "DataModel/Casino/PictureProbEntity.h"
#include "DataModel/Casino/SlotCharaEntity.h"
#include "DataModel/DAO/CompileTables.h"

MASTER_TABLES(casinoTables, PictureEntity, PictureProbEntity, PictureProbDetailEntity, SlotCharaEntity, FeverTurnEntity,
              FeverTurnDetailEntity, CasinoTermEntity, CasinoCostEntity, CasinoCharaEntity, CasinoExchangeItemEntity,
              CasinoParamEntity, CasinoStoryDetailEntity)
