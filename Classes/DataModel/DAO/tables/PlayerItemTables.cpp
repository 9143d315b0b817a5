#include "DataModel/Board/PlayerDiceEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Game/PlayerActionLogEntity.h"
#include "DataModel/Login/PlayerExtraLoginBonusEntity.h"
#include "DataModel/Room/PlayerItemRecallEntity.h"
#include "DataModel/Shop/PlayerCoinDealEntity.h"
#include "DataModel/Shop/PlayerCompensationEntity.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "DataModel/Shop/PlayerGachaItemHistoryEntity.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "DataModel/Shop/PlayerItemEntity.h"
#include "DataModel/Shop/PlayerItemLogEntity.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "DataModel/Shop/PlayerPurchaseHistoryEntity.h"
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "DataModel/Shop/PlayerPurchaseSaleEntity.h"
#include "DataModel/Shop/PlayerUnseenDealEntity.h"

PLAYER_TABLES(playerItemTables, PlayerDiceEntity, PlayerItemEntity, PlayerItemRecallEntity, PlayerGiftBoxEntity,
              PlayerExtraLoginBonusEntity, PlayerItemLogEntity, PlayerActionLogEntity, PlayerPurchaseEntity,
              PlayerPurchaseReceiptEntity, PlayerPurchaseHistoryEntity, PlayerPurchaseSaleEntity,
              PlayerGachaHistoryEntity, PlayerGachaItemHistoryEntity, PlayerCoinDealEntity, PlayerUnseenDealEntity,
              PlayerCompensationEntity)
