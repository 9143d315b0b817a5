#include "Service/Shop/PurchaseService.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerPurchaseSaleEntity.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Settings.h"
#include "Utils/MasterUtil.h"
#include "engine/base/Log.h"
#include <algorithm>
#include <ranges>

using PWUtils::TimeUtil::getNow;

// Each sale has another sale_term_version.
static PlayerPurchaseSaleEntity getPurchaseCount(const VirtualCoinSaleEntity& sale) {
    const auto counts = rowsWhere<PlayerPurchaseSaleEntity>(
        [&](auto& row) { return row.item_type == sale.type && row.sale_term_version == sale.sale_term_version; });
    if (!counts.empty()) return counts.front();
    return {.item_type = sale.type, .sale_term_version = sale.sale_term_version};
}

std::vector<std::string> PurchaseService::getPurchaseItemIdList() {
    std::vector<std::string> ids;
    for (const char* product : {"01", "02", "03", "04", "05", "06", "sale.01", "sale.02", "sale.03"})
        ids.push_back(settings().appPackage + ".coin." + product);
    return ids;
}

std::string PurchaseService::getPurchaseItemId(int packType) {
    auto ids = getPurchaseItemIdList();
    if (packType >= 1 && packType <= static_cast<int>(ids.size())) return ids[packType - 1];
    engine::logError("The store has no pack of type %d", packType);
    return "";
}

static bool wasOnSale(const VirtualCoinEntity& pack, std::int64_t time) { return game()->isUnlockedCommon(pack, time); }
static bool wasOnSale(const VirtualCoinSaleEntity& sale, std::int64_t time) {
    return sale.is_open && game()->isUnlockedCommon(sale, time);
}

// A pack's coins and price change from sale to sale: the time tells in which one the player has bought it.
template <class Pack> static std::optional<Pack> findPack(int type, std::int64_t time) {
    const auto packs = rowsWhere<Pack>([type](auto& pack) { return pack.type == type; });
    for (const Pack& pack : packs)
        if (wasOnSale(pack, time)) return pack;
    // The store may report a payment days after the sale. The packs are in the order of their sales: the last one
    // counts whose sale had begun by `time`.
    for (const Pack& pack : packs | std::views::reverse)
        if (PWUtils::MasterUtil::isUnlockSDateTime(time, pack.unlock_s_date, pack.unlock_s_time)) return pack;
    return packs.empty() ? std::nullopt : std::optional(packs.back());  // better than none for a player who has paid
}

// The master data numbers the packs in the order of getPurchaseItemIdList(), from 1 on.
static std::optional<int> getPackType(const std::string& productId) {
    int type = 1;
    for (const std::string& id : PurchaseService::getPurchaseItemIdList()) {
        if (id == productId) return type;
        ++type;
    }
    return std::nullopt;
}

static std::optional<VirtualCoinEntity> findPackOfProduct(const std::string& productId, std::int64_t time) {
    const std::optional<int> type = getPackType(productId);
    if (!type) return std::nullopt;
    if (PurchaseService::isSaleItem(*type)) return findPack<VirtualCoinSaleEntity>(*type, time);
    return findPack<VirtualCoinEntity>(*type, time);
}

std::optional<VirtualCoinEntity> PurchaseService::getPurchaseInfo(const std::string& productId, std::int64_t boughtAt) {
    const std::optional<VirtualCoinEntity> pack = findPackOfProduct(productId, boughtAt);
    if (!pack) engine::logError("There is no pack of coins for the product \"%s\"", productId.c_str());
    return pack;
}

// The player gets the coins that the shop offered when the pack was ordered, even if the pack has changed since.
std::optional<VirtualCoinEntity> PurchaseService::getPurchaseInfo(const PlayerPurchaseReceiptEntity& receipt) {
    auto pack = getPurchaseInfo(receipt.product_id, receipt.created_at);
    if (!pack || !receipt.hasOffer()) return pack;  // the offer is unknown if another phone has ordered the pack
    pack->amount = receipt.total_amount;
    pack->bonus = 0;  // `total_amount` includes the extra coins that came with the pack
    pack->price = receipt.price;
    return pack;
}

VirtualCoinSaleEntity PurchaseService::getVirtualCoinSaleEntity(int packType) {
    return findPack<VirtualCoinSaleEntity>(packType, getNow()).value_or(VirtualCoinSaleEntity());
}

bool PurchaseService::canPurchaseSaleItem(const VirtualCoinSaleEntity& sale) {
    return getPurchaseCount(sale).purchase_count < sale.purchase_count_limit;
}

int PurchaseService::getPurchaseSaleCount(int packType) {
    auto sale = getVirtualCoinSaleEntity(packType);
    return sale.purchase_count_limit - getPurchaseCount(sale).purchase_count;
}

void PurchaseService::addPurchaseSaleItemCount(const VirtualCoinSaleEntity& sale) {
    PlayerPurchaseSaleEntity count = getPurchaseCount(sale);
    ++count.purchase_count;
    PlayerDAO<PlayerPurchaseSaleEntity>::getInstance()->put(count);
}

void PurchaseService::execPurchasing(int packType, std::function<void()> failed, std::function<void()> done) {
    execPurchasingRequest(getPurchaseItemId(packType), std::move(failed), std::move(done));
}

// For goods that the game's server need not confirm, unlike packs of coins.
void PurchaseService::execPurchasingRequest(const std::string& productId, std::function<void()> failed,
                                            std::function<void()> done) {
    auto onPaid = [done = std::move(done)](const std::string& transaction) {
        NativeExt::InAppPurchaseBridge::execFinishTransaction(transaction);  // else the store would deliver it again
        engine::notify(done);
    };
    NativeExt::InAppPurchaseBridge::requestPurchasing(productId, onPaid, std::move(failed));
}

void PurchaseService::recordPurchase(const VirtualCoinEntity& pack) {
    if (isSaleItem(pack.type)) addPurchaseSaleItemCount(rowOrBlank<VirtualCoinSaleEntity>(pack.id));
}

void PurchaseService::reportPurchase(const VirtualCoinEntity& pack) {
    const std::string price = std::to_string(pack.price);
    const std::string suffix = isSaleItem(pack.type) ? "(Sale)" : "";
    NativeExt::CommonNativeBridge::trackInAppPurchasing("purchasePCoin-" + price + suffix, price);
}
