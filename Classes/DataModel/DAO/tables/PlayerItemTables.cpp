#include "DataModel/Board/PlayerDiceEntity.h"
#include "DataModel/DAO/CompileTables.h"
#include "DataModel/Game/PlayerActionLogEntity.h"
#include "DataModel/Login/PlayerExtraLoginBonusEntity.h"
#include "DataModel/Room/PlayerItemRecallEntity.h"
#include "DataModel/Shop/PlayerCoinDealEntity.h"
#include "DataModel/Shop/PlayerCoinOfferEntity.h"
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

PLAYER_TABLE(PlayerDiceEntity)
PLAYER_TABLE(PlayerItemEntity)
PLAYER_TABLE(PlayerItemRecallEntity)
PLAYER_TABLE(PlayerGiftBoxEntity)
PLAYER_TABLE(PlayerExtraLoginBonusEntity)
PLAYER_TABLE(PlayerItemLogEntity)
PLAYER_TABLE(PlayerActionLogEntity)
PLAYER_TABLE(PlayerPurchaseEntity)
PLAYER_TABLE(PlayerPurchaseReceiptEntity)
PLAYER_TABLE(PlayerPurchaseHistoryEntity)
PLAYER_TABLE(PlayerPurchaseSaleEntity)
PLAYER_TABLE(PlayerGachaHistoryEntity)
PLAYER_TABLE(PlayerGachaItemHistoryEntity)
PLAYER_TABLE(PlayerCoinDealEntity)
PLAYER_TABLE(PlayerCoinOfferEntity)
PLAYER_TABLE(PlayerUnseenDealEntity)
PLAYER_TABLE(PlayerCompensationEntity)
