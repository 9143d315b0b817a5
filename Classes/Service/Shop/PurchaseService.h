#pragma once
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "DataModel/Shop/VirtualCoinSaleEntity.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Ref.h"
#include <functional>
#include <optional>

// The packs of coins that the platform's store sells, of the types 1 to 9. Those from 7 on are sales, with a limited
// number for each player.
class PurchaseService : public engine::Ref {
public:
    static bool isSaleItem(int packType) { return packType > 6; }
    static std::vector<std::string> getPurchaseItemIdList();  // for the pack types from 1 on
    static std::string getPurchaseItemId(int packType);
    // nullopt: the master data has no such pack.
    static std::optional<VirtualCoinEntity> getPurchaseInfo(const std::string& productId,
                                                            std::int64_t boughtAt = PWUtils::TimeUtil::getNow());
    // As the pack was when the player ordered it.
    static std::optional<VirtualCoinEntity> getPurchaseInfo(const PlayerPurchaseReceiptEntity& receipt);
    static VirtualCoinSaleEntity getVirtualCoinSaleEntity(int packType);  // the pack's present sale; blank: none

    static bool canPurchaseSaleItem(const VirtualCoinSaleEntity& sale);
    static int getPurchaseSaleCount(int packType);  // how often the player may still buy the pack
    static void addPurchaseSaleItemCount(const VirtualCoinSaleEntity& sale);

    // For goods that the game itself gives after the payment: for coins, call CoinService::earnPCoin. `failed`: the
    // store has sold nothing.
    static void execPurchasing(int packType, std::function<void()> failed, std::function<void()> done);
    static void execPurchasingRequest(const std::string& productId, std::function<void()> failed,
                                      std::function<void()> done);

    // ---- Called when the server has accepted a purchase ----
    static void recordPurchase(const VirtualCoinEntity& pack);
    static void reportPurchase(const VirtualCoinEntity& pack);  // to analytics
};
