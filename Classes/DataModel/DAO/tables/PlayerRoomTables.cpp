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

PLAYER_TABLE(PlayerRoomEntity)
PLAYER_TABLE(PlayerFurnitureHistoryEntity)
PLAYER_TABLE(PlayerFurnitureEntity)
PLAYER_TABLE(PlayerClothesEntity)
PLAYER_TABLE(PlayerBgEntity)
PLAYER_TABLE(PlayerPosterEntity)
PLAYER_TABLE(PlayerPresentEntity)
PLAYER_TABLE(PlayerVisitCharaEntity)
PLAYER_TABLE(PlayerVisitCharaHistoryEntity)
PLAYER_TABLE(PlayerCaptureCharaEntity)
PLAYER_TABLE(PlayerCaptureSubCharaEntity)
