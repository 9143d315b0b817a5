#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Game/VersionInfoEntity.h"

MASTER_TABLE(Version, VersionInfoEntity)
