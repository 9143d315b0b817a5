#include "DataModel/Album/ARStampEntity.h"
#include "DataModel/Album/AlbumCharaDetail2ndEntity.h"
#include "DataModel/Album/AlbumCharaEntity.h"
#include "DataModel/Album/AlbumSubCharaEntity.h"
#include "DataModel/Album/AlbumVoiceEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Room/BgEntity.h"
#include "DataModel/Room/FurnitureEntity.h"
#include "DataModel/Room/PosterEntity.h"
#include "DataModel/Room/PresentEntity.h"
#include "DataModel/Room/RoomEntity.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "DataModel/Room/VisitCharaCommentEntity.h"
#include "DataModel/Room/VisitCharaEntity.h"
#include "DataModel/Room/VisitSubCharaCommentEntity.h"

MASTER_TABLES(roomTables, RoomEntity, FurnitureEntity, BgEntity, PosterEntity, VisitCharaEntity,
              VisitCharaCommentEntity, VisitSubCharaCommentEntity, PresentEntity, AlbumCharaEntity, AlbumSubCharaEntity,
              AlbumCharaDetail2ndEntity, AlbumVoiceEntity, RoomParamEntity, ARStampEntity)
