#pragma once
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "DataModel/Shop/VirtualCoinSaleEntity.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Ref.h"
#include <functional>
#include <optional>

// The packs of coins that the platform's store sells. Each type of pack, 1 to 9, is a product of the store. The types
// from 7 on are sales: a player may buy such a pack only a limited number of times.
class PurchaseService : public engine::Ref {
public:
    static bool isSaleItem(int packType) { return packType > 6; }  // the types from 7 on have a special price
    static std::vector<std::string> getPurchaseItemIdList();       // the store's product ids, by pack type
    static std::string getPurchaseItemId(int packType);            // returns the store's product id of the pack
    // The pack that was sold as this product at that time; nullopt when the master data has none.
    static std::optional<VirtualCoinEntity> getPurchaseInfo(const std::string& productId,
                                                            std::int64_t boughtAt = PWUtils::TimeUtil::getNow());
    // The pack that was paid for, with the coins that it held when the player ordered it.
    static std::optional<VirtualCoinEntity> getPurchaseInfo(const PlayerPurchaseReceiptEntity& receipt);
    static VirtualCoinSaleEntity getVirtualCoinSaleEntity(int packType);  // the pack's present sale; blank: none

    // Whether the player may still buy the pack in this sale, which limits the number of purchases.
    static bool canPurchaseSaleItem(const VirtualCoinSaleEntity& sale);
    static int getPurchaseSaleCount(int packType);  // returns how often the player may still buy the pack
    static void addPurchaseSaleItemCount(const VirtualCoinSaleEntity& sale);  // counts a purchase of the pack

    // Lets the player buy goods that the store sells without the game's server. For coins, which only the server can
    // add, call CoinService::earnPCoin instead. `failed` is called when the store has sold nothing.
    static void execPurchasing(int packType, std::function<void()> failed, std::function<void()> done);
    // Lets the player buy the product that has this id in the store.
    static void execPurchasingRequest(const std::string& productId, std::function<void()> failed,
                                      std::function<void()> done);

    // ---- Called when the server has accepted a purchase ----
    // Counts the purchase if the pack has a special price: each player can buy only a limited number of these packs.
    static void recordPurchase(const VirtualCoinEntity& pack);
    static void reportPurchase(const VirtualCoinEntity& pack);  // tells analytics of the purchase
};
