#include "DataModel/DAO/CompileTables.h"
#include "DataModel/VersionInfoEntity.h"

MASTER_TABLES(versionTables, VersionInfoEntity)
