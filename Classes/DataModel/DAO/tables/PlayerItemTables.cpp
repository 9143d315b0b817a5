#include "DataModel/DAO/CompileTables.h"
#include "DataModel/PlayerActionLogEntity.h"
#include "DataModel/PlayerCoinDealEntity.h"
#include "DataModel/PlayerCompensationEntity.h"
#include "DataModel/PlayerDiceEntity.h"
#include "DataModel/PlayerExtraLoginBonusEntity.h"
#include "DataModel/PlayerGachaHistoryEntity.h"
#include "DataModel/PlayerGachaItemHistoryEntity.h"
#include "DataModel/PlayerGiftBoxEntity.h"
#include "DataModel/PlayerItemEntity.h"
#include "DataModel/PlayerItemLogEntity.h"
#include "DataModel/PlayerItemRecallEntity.h"
#include "DataModel/PlayerPurchaseEntity.h"
#include "DataModel/PlayerPurchaseHistoryEntity.h"
#include "DataModel/PlayerPurchaseReceiptEntity.h"
#include "DataModel/PlayerPurchaseSaleEntity.h"

PLAYER_TABLES(playerItemTables, PlayerDiceEntity, PlayerItemEntity, PlayerItemRecallEntity, PlayerGiftBoxEntity,
              PlayerExtraLoginBonusEntity, PlayerItemLogEntity, PlayerActionLogEntity, PlayerPurchaseEntity,
              PlayerPurchaseReceiptEntity, PlayerPurchaseHistoryEntity, PlayerPurchaseSaleEntity,
              PlayerGachaHistoryEntity, PlayerGachaItemHistoryEntity, PlayerCoinDealEntity, PlayerCompensationEntity)
