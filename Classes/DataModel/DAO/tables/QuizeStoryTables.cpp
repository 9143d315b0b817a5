#include "DataModel/DAO/CompileTables.h"
#include "DataModel/QuizParamEntity.h"
#include "DataModel/QuizeStoryCommonDetailEntity.h"
#include "DataModel/QuizeStoryDetailEntity.h"
#include "DataModel/QuizeStoryEntity.h"

MASTER_TABLES(quizeStoryTables, QuizParamEntity, QuizeStoryEntity, QuizeStoryCommonDetailEntity, QuizeStoryDetailEntity)
