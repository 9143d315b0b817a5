#include "DataModel/Board/BgEffectEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Dungeon/RealCharaActionPatternEntity.h"
#include "DataModel/Event/EventBannerEntity.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/CommonSearchPathEntity.h"
#include "DataModel/Game/ErrorLogUserEntity.h"
#include "DataModel/Game/SDKIdsEntity.h"
#include "DataModel/Game/UpdateVideoLimitEntity.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Login/ExtraLoginBonusEntity.h"
#include "DataModel/Login/LoginBonusEntity.h"
#include "DataModel/Login/LoginBonusPhraseEntity.h"
#include "DataModel/News/AnnounceEntity.h"
#include "DataModel/News/PersonalAnnounceEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Party/SubCharaEntity.h"
#include "DataModel/Room/ItemRecallEntity.h"
#include "DataModel/Shop/GiftBoxPhraseEntity.h"
#include "DataModel/Shop/ShopItemDetailEntity.h"
#include "DataModel/Shop/ShopItemEntity.h"
#include "DataModel/Story/TutorialEntity.h"

MASTER_TABLES(commonTables, CharaEntity, ClothesEntity, LoginBonusEntity, ExtraLoginBonusEntity, LoginBonusPhraseEntity,
              GiftBoxPhraseEntity, SubCharaEntity, AnnounceEntity, UpdateVideoLimitEntity, EventBannerEntity,
              TutorialEntity, CommonParamEntity, WordParamEntity, ErrorLogUserEntity, CommonSearchPathEntity,
              ShopItemEntity, ShopItemDetailEntity, SDKIdsEntity, BgEffectEntity, RealCharaActionPatternEntity,
              PersonalAnnounceEntity, ItemRecallEntity)
