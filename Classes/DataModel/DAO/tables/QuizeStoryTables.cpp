#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Story/QuizParamEntity.h"
#include "DataModel/Story/QuizeStoryCommonDetailEntity.h"
#include "DataModel/Story/QuizeStoryDetailEntity.h"
#include "DataModel/Story/QuizeStoryEntity.h"

MASTER_TABLES(quizeStoryTables, QuizParamEntity, QuizeStoryEntity, QuizeStoryCommonDetailEntity, QuizeStoryDetailEntity)
