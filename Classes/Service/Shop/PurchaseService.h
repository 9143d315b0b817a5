#pragma once
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "DataModel/Shop/VirtualCoinSaleEntity.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Ref.h"
#include <functional>
#include <optional>

// The packs of coins that the platform's store sells. The type of a pack, 1 to 9, tells which of the store's products
// it is; those from 7 on are sales, which a player may buy only so often.
class PurchaseService : public engine::Ref {
public:
    static bool isSaleItem(int packType) { return packType > 6; }
    static std::vector<std::string> getPurchaseItemIdList();  // the store's product ids, by pack type
    static std::string getPurchaseItemId(int packType);
    // The pack that a product stood for then; nothing when the master data has none.
    static std::optional<VirtualCoinEntity> getPurchaseInfo(const std::string& productId,
                                                            std::int64_t boughtAt = PWUtils::TimeUtil::getNow());
    // The pack that a receipt was paid for, with the coins that it had then.
    static std::optional<VirtualCoinEntity> getPurchaseInfo(const PlayerPurchaseReceiptEntity& receipt);
    static VirtualCoinSaleEntity getVirtualCoinSaleEntity(int packType);  // an empty one when there is none

    static bool canPurchaseSaleItem(const VirtualCoinSaleEntity& sale);
    static int getPurchaseSaleCount(int packType);  // how many the player may still buy
    static void addPurchaseSaleItemCount(const VirtualCoinSaleEntity& sale);

    // A purchase that the store alone confirms: no server hears of it, so it brings no coins. Those are bought by
    // CoinService::earnPCoin. `failed`: the store sold nothing.
    static void execPurchasing(int packType, std::function<void()> failed, std::function<void()> done);
    static void execPurchasingRequest(const std::string& productId, std::function<void()> failed,
                                      std::function<void()> done);

    // For a purchase that the server has accepted: counts it towards its sale's limit; once that is stored, reports it
    // to analytics.
    static void recordPurchase(const VirtualCoinEntity& pack);
    static void reportPurchase(const VirtualCoinEntity& pack);
};
