#include "DataModel/ARStampEntity.h"
#include "DataModel/AlbumCharaDetail2ndEntity.h"
#include "DataModel/AlbumCharaEntity.h"
#include "DataModel/AlbumSubCharaEntity.h"
#include "DataModel/AlbumVoiceEntity.h"
#include "DataModel/BgEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/FurnitureEntity.h"
#include "DataModel/PosterEntity.h"
#include "DataModel/PresentEntity.h"
#include "DataModel/RoomEntity.h"
#include "DataModel/RoomParamEntity.h"
#include "DataModel/VisitCharaCommentEntity.h"
#include "DataModel/VisitCharaEntity.h"
#include "DataModel/VisitSubCharaCommentEntity.h"

MASTER_TABLES(roomTables, RoomEntity, FurnitureEntity, BgEntity, PosterEntity, VisitCharaEntity,
              VisitCharaCommentEntity, VisitSubCharaCommentEntity, PresentEntity, AlbumCharaEntity, AlbumSubCharaEntity,
              AlbumCharaDetail2ndEntity, AlbumVoiceEntity, RoomParamEntity, ARStampEntity)
