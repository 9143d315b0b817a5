#include "DataModel/DAO/CompileTables.h"
#include "DataModel/PlayerBgEntity.h"
#include "DataModel/PlayerCaptureCharaEntity.h"
#include "DataModel/PlayerCaptureSubCharaEntity.h"
#include "DataModel/PlayerClothesEntity.h"
#include "DataModel/PlayerFurnitureEntity.h"
#include "DataModel/PlayerFurnitureHistoryEntity.h"
#include "DataModel/PlayerPosterEntity.h"
#include "DataModel/PlayerPresentEntity.h"
#include "DataModel/PlayerRoomEntity.h"
#include "DataModel/PlayerVisitCharaEntity.h"
#include "DataModel/PlayerVisitCharaHistoryEntity.h"

PLAYER_TABLES(playerRoomTables, PlayerRoomEntity, PlayerFurnitureHistoryEntity, PlayerFurnitureEntity,
              PlayerClothesEntity, PlayerBgEntity, PlayerPosterEntity, PlayerPresentEntity, PlayerVisitCharaEntity,
              PlayerVisitCharaHistoryEntity, PlayerCaptureCharaEntity, PlayerCaptureSubCharaEntity)
