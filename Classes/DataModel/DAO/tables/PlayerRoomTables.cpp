#include "DataModel/Album/PlayerCaptureCharaEntity.h"
#include "DataModel/Album/PlayerCaptureSubCharaEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Party/PlayerClothesEntity.h"
#include "DataModel/Room/PlayerBgEntity.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PlayerFurnitureHistoryEntity.h"
#include "DataModel/Room/PlayerPosterEntity.h"
#include "DataModel/Room/PlayerPresentEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/PlayerVisitCharaEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"

PLAYER_TABLES(playerRoomTables, PlayerRoomEntity, PlayerFurnitureHistoryEntity, PlayerFurnitureEntity,
              PlayerClothesEntity, PlayerBgEntity, PlayerPosterEntity, PlayerPresentEntity, PlayerVisitCharaEntity,
              PlayerVisitCharaHistoryEntity, PlayerCaptureCharaEntity, PlayerCaptureSubCharaEntity)
