#include "DataModel/DAO/CompileTables.h"
#include "DataModel/TotalCompEntity.h"

MASTER_TABLES(compensationTables, TotalCompEntity)
