#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Story/QuizParamEntity.h"
#include "DataModel/Story/QuizeStoryCommonDetailEntity.h"
#include "DataModel/Story/QuizeStoryDetailEntity.h"
#include "DataModel/Story/QuizeStoryEntity.h"

MASTER_TABLE(QuizeStory, QuizParamEntity)
MASTER_TABLE(QuizeStory, QuizeStoryEntity)
MASTER_TABLE(QuizeStory, QuizeStoryCommonDetailEntity)
MASTER_TABLE(QuizeStory, QuizeStoryDetailEntity)
