#include "DataModel/AnnounceEntity.h"
#include "DataModel/BgEffectEntity.h"
#include "DataModel/CharaEntity.h"
#include "DataModel/ClothesEntity.h"
#include "DataModel/CommonParamEntity.h"
#include "DataModel/CommonSearchPathEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/ErrorLogUserEntity.h"
#include "DataModel/EventBannerEntity.h"
#include "DataModel/ExtraLoginBonusEntity.h"
#include "DataModel/GiftBoxPhraseEntity.h"
#include "DataModel/ItemRecallEntity.h"
#include "DataModel/LoginBonusEntity.h"
#include "DataModel/LoginBonusPhraseEntity.h"
#include "DataModel/PersonalAnnounceEntity.h"
#include "DataModel/RealCharaActionPatternEntity.h"
#include "DataModel/SDKIdsEntity.h"
#include "DataModel/ShopItemDetailEntity.h"
#include "DataModel/ShopItemEntity.h"
#include "DataModel/SubCharaEntity.h"
#include "DataModel/TutorialEntity.h"
#include "DataModel/UpdateVideoLimitEntity.h"
#include "DataModel/WordParamEntity.h"

MASTER_TABLES(commonTables, CharaEntity, ClothesEntity, LoginBonusEntity, ExtraLoginBonusEntity, LoginBonusPhraseEntity,
              GiftBoxPhraseEntity, SubCharaEntity, AnnounceEntity, UpdateVideoLimitEntity, EventBannerEntity,
              TutorialEntity, CommonParamEntity, WordParamEntity, ErrorLogUserEntity, CommonSearchPathEntity,
              ShopItemEntity, ShopItemDetailEntity, SDKIdsEntity, BgEffectEntity, RealCharaActionPatternEntity,
              PersonalAnnounceEntity, ItemRecallEntity)
