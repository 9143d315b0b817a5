#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Shop/TotalCompEntity.h"

MASTER_TABLE(Compensation, TotalCompEntity)
