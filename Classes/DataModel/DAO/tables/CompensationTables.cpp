#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Shop/TotalCompEntity.h"

MASTER_TABLES(compensationTables, TotalCompEntity)
