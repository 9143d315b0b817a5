// ServerService: purchases in the platform's store, whose receipts the server validates. Until then, the stored receipt
// is the player's only proof of payment.
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerCoinOfferEntity.h"
#include "DataModel/Shop/PlayerPurchaseHistoryEntity.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/TimeUtil.h"
#include "server/FieldNames.h"
#include <algorithm>

using engine::notify;
using engine::whileAlive;
using Receipt = PlayerPurchaseReceiptEntity;
using Offer = PlayerCoinOfferEntity;

template <class Row> static bool has(const std::string& transactionId) {
    return !PlayerDAO<Row>::getInstance()->getDataByCondition({{"transaction_id", transactionId}}).empty();
}

// Stored before the store is asked: the phone may end the game behind it.
static bool keepOffer(const VirtualCoinEntity& pack) {
    constexpr std::int64_t year = 365 * 86'400;
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    auto* offers = PlayerDAO<Offer>::getInstance();
    offers->deleteBySentence("asked_at < ?", {std::to_string(now - year)});
    return offers->addRecord({.product_id = PurchaseService::getPurchaseItemId(pack.type),
                              .coins = pack.getCoins(),
                              .price = pack.price,
                              .asked_at = now}) == 0 &&
           db::storeFrame();
}

// After a purchase that nobody will pay for. An earlier one of the same pack may still be open.
static void withdrawOffer(const std::string& productId) {
    PlayerDAO<Offer>::getInstance()->deleteBySentence(
        "id = (SELECT MAX(id) FROM player_coin_offer WHERE product_id = ?)", {productId});
    DataMigrationService::getInstance()->backup();  // the last one was made with this offer
}

// The receipt, with the coins and price that the player was offered. Several purchases of a pack may be open, even on
// different phones, so each receipt takes the latest offer that no other has. Without a stored offer, the pack counts
// as it was when paid for.
static Receipt receiptOf(const std::string& productId, const std::string& transactionId, const std::string& data,
                         const std::string& signature, std::int64_t paidAt = PWUtils::TimeUtil::getNow()) {
    const auto others = rowsWhere<Receipt>(
        [&](auto& other) { return other.product_id == productId && other.transaction_id != transactionId; });
    const auto offers = rowsWhere<Offer>([&](auto& offer) {
        return offer.product_id == productId && !std::ranges::count(others, offer.asked_at, &Receipt::created_at);
    });
    const Offer offer = offers.empty() ? Offer{.asked_at = paidAt} : offers.back();
    return {.product_id = productId,
            .transaction_id = transactionId,
            .total_amount = offer.coins,
            .price = offer.price,
            .receipt = data,
            .signature = signature,
            .created_at = offer.asked_at};
}

static void addToHistory(const Receipt& receipt) {
    constexpr int android = 2;
    PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()->addRecord({.product_id = receipt.product_id,
                                                                      .transaction_id = receipt.transaction_id,
                                                                      .os_type = android,
                                                                      .created_at = receipt.created_at});
}

// Stores a receipt. Returns false when the store has delivered it before.
static bool keep(const Receipt& receipt) {
    if (has<Receipt>(receipt.transaction_id) || has<PlayerPurchaseHistoryEntity>(receipt.transaction_id)) return false;
    Transaction together;
    PlayerDAO<Receipt>::getInstance()->addRecord(receipt);
    addToHistory(receipt);
    together.commit();
    return true;
}

// An older purchase may be paid during another, and be answered first.
static bool isFor(const std::string& productId, const std::string& transactionId) {
    return !PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()
                ->getDataByCondition({{"transaction_id", transactionId}, {"product_id", productId}})
                .empty();
}

// Grants what a pack brings besides its coins. If another phone has sent the receipt, the server may have added fewer
// coins than were offered; a gift makes up for them. 0 coins: the purchase was refunded.
static void grant(const Receipt& receipt, const VirtualCoinEntity& pack, int coins) {
    PlayerDAO<Offer>::getInstance()->deleteBySentence("product_id = ? AND asked_at = ?",
                                                      {receipt.product_id, std::to_string(receipt.created_at)});
    if (coins == 0) return;
    PurchaseService::recordPurchase(pack);
    gachas()->earnCoinBonusIfPossible(pack.type, receipt.created_at);
    if (receipt.total_amount > coins)
        game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Compensation,
                                         {std::string(GoodsCode::coin), receipt.total_amount - coins},
                                         "お申し込み時の枚数に足りなかったコインです。");
}

// Completes a purchase whose receipt the server has accepted; a receipt that was sent twice counts once. The store
// keeps delivering the receipt until this has been saved.
static void redeem(const Receipt& receipt, const VirtualCoinEntity& pack, int coins) {
    Transaction together;
    const bool isNew = has<Receipt>(receipt.transaction_id);
    if (isNew) {
        PlayerDAO<Receipt>::getInstance()->deleteBySentence("transaction_id = ?", {receipt.transaction_id});
        grant(receipt, pack, coins);
    }
    together.commit([=, id = receipt.transaction_id] {
        DataMigrationService::getInstance()->backup();  // the store is about to forget what an older one lacks
        if (isNew) PurchaseService::reportPurchase(pack);
        NativeExt::InAppPurchaseBridge::execFinishTransaction(id);
    });
}

// The server also lists packs that were redeemed with another save, such as the one on the player's old phone. Their
// coins are in the counts already; this grants the rest of them to the current save.
void ServerService::completePacks(const std::vector<ServerReply>& packs) {
    if (!db::isSaving()) return;  // what cannot be stored would come again with each answer
    const auto had = allRows<PlayerPurchaseHistoryEntity>();
    for (const ServerReply& entry : packs) {
        const std::string order = entry.text(field::order);
        if (std::ranges::count(had, order, &PlayerPurchaseHistoryEntity::transaction_id) > 0) continue;
        const std::int64_t paidAt = std::atoll(entry.decrypted(field::time).c_str());
        const Receipt receipt = receiptOf(entry.text(field::product), order, "", "", paidAt);
        const auto pack = getPurchaseInfo(receipt);
        if (!pack) continue;
        const int brought = entry.obfuscated(field::newCoins);
        Transaction together;
        addToHistory(receipt);
        grant(receipt, *pack, brought);
        coins()->addExpectedChange(brought, 0);
        together.commit([] { DataMigrationService::getInstance()->backup(); });
    }
}

void ServerService::saveReceipt(const std::string& productId, const std::string& transactionId,
                                const std::string& receipt, const std::string& signature) {
    if (keep(receiptOf(productId, transactionId, receipt, signature))) return;
    if (!has<Receipt>(transactionId) && db::isSaving())
        NativeExt::InAppPurchaseBridge::execFinishTransaction(transactionId);
    if (auto* server = api()) server->requestDoubleRestoreLog(transactionId);
}

void ServerService::execPurchasing(const VirtualCoinEntity& pack, Answered done) {
    const std::string product = getPurchaseItemId(pack.type);
    const bool isPaid = !PlayerDAO<Receipt>::getInstance()->getDataByCondition({{"product_id", product}}).empty();
    retryValidatingReceipt([=, this](Outcome outcome) {
        if (outcome != Outcome::Done) return notify(done, outcome);
        // The store had sold the pack, but the server could not be reached, and the player was told to try again.
        if (isPaid) return notify(done, Outcome::Done);
        // An older receipt may have used up the last purchase that this sale allows.
        if (!db::isSaving() || (isSaleItem(pack.type) && getPurchaseSaleCount(pack.type) < 1))
            return notify(done, Outcome::Declined);
        // The store may still sell the pack after it has reported a failure. By then nobody waits any more.
        auto waiting = std::make_shared<Answered>(done);
        auto validate = whileAlive(this, [=](auto& receipt) { coins()->redeem(receipt, pack, *waiting); });
        auto bought = [=](const std::string& transactionId, const std::string& data, const std::string& signature) {
            const Receipt receipt = receiptOf(product, transactionId, data, signature);
            const bool isAwaited = keep(receipt) || isFor(product, transactionId);
            if (isAwaited) validate(receipt);
            return isAwaited;
        };
        auto notBought = [=](bool isCancelled) {
            if (isCancelled) withdrawOffer(product);
            notify(std::exchange(*waiting, nullptr), Outcome::Declined);
        };
        if (!keepOffer(pack)) return notify(done, Outcome::Declined);
        DataMigrationService::getInstance()->backup();  // else a restored save would not know of the offer
        NativeExt::CommonNativeBridge::registerUserIdentifier(credentials().sid);  // the store notes who buys
        NativeExt::InAppPurchaseBridge::requestPurchasingForServer(product, bought, notBought, {});
    });
}

void ServerService::retryValidatingReceipt(Answered done) {
    std::vector<Receipt> receipts;
    PlayerDAO<Receipt>::getInstance()->getAllEntityDataList(receipts);
    validateNext(std::move(receipts), std::move(done));
}

void ServerService::validateNext(std::vector<Receipt> receipts, Answered done) {
    if (receipts.empty()) return notify(done, Outcome::Done);
    Receipt receipt = receipts.front();
    receipts.erase(receipts.begin());
    auto next = [=, this](Outcome outcome) {
        if (outcome != Outcome::Done) return notify(done, outcome);
        if (receipts.empty()) NativeExt::InAppPurchaseBridge::onValidatingReceiptCB();
        validateNext(receipts, done);
    };
    // A receipt whose pack is unknown waits for newer master data.
    if (auto pack = getPurchaseInfo(receipt))
        coins()->redeem(receipt, *pack, next);
    else
        next(Outcome::Done);
}

void ServerService::requestPurchaseCoin(const Receipt& receipt, const VirtualCoinEntity& pack, PaidCoinCount done,
                                        Failed failed) {
    if (credentials().user_id.empty() || credentials().token.empty()) return failed(true);
    ServerRequest request = post("/api/vd").user().token().platform();
    request.raw("tr", "\"\"").raw("appleReceipt", "\"\"");
    request.encoded("googleData", receipt.receipt).encoded("googleSignature", receipt.signature);
    request.obfuscated(field::newCoins, pack.getCoins()).encrypted(field::packPrice, std::to_string(pack.price));
    const bool wasAskedFor = receipt.total_amount > 0;
    if (!wasAskedFor) request.raw(field::isFound, 1);
    auto accepted = [this, receipt, pack, done = std::move(done)](const ServerReply& reply) {
        bool hasCount = reply.has(field::paidCoins);
        int paid = hasCount ? reply.obfuscated(field::paidCoins) : 0;
        int coins = reply.has(field::newCoins) ? reply.obfuscated(field::newCoins) : pack.getCoins();
        updateToken(reply);
        redeem(receipt, pack, coins);
        notify(done, paid, hasCount);
    };
    send(request, accepted, std::move(failed));
}
