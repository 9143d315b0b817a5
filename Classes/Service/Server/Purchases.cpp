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

template <class Row> static bool hasRowOf(const std::string& transactionId) {
    return !PlayerDAO<Row>::getInstance()->getDataByCondition({{"transaction_id", transactionId}}).empty();
}

// ---- Offers: what a pack held when the player ordered it. The store may report the payment days later ----

// Stored before the store is asked: the phone may end the game behind it.
static bool storeOffer(const VirtualCoinEntity& pack) {
    constexpr std::int64_t year = 365 * 86'400;
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    auto* offers = PlayerDAO<Offer>::getInstance();
    offers->deleteBySentence("asked_at < ?", {std::to_string(now - year)});
    const int status = offers->addRecord({.product_id = PurchaseService::getPurchaseItemId(pack.type),
                                          .coins = pack.getCoins(),
                                          .price = pack.price,
                                          .asked_at = now});
    return status == 0 && db::storeFrame();
}

// Deletes the offer of a purchase that was cancelled. An earlier purchase of the same pack may still be paid, so only
// the latest offer goes.
static void deleteLatestOffer(const std::string& productId) {
    PlayerDAO<Offer>::getInstance()->deleteBySentence(
        "id = (SELECT MAX(id) FROM player_coin_offer WHERE product_id = ?)", {productId});
    DataMigrationService::getInstance()->backup();  // the last one was made with this offer
}

// The offer that a payment belongs to. Several purchases of a pack may be open, even on different phones, so this is
// the latest offer that no other receipt has taken. Without a stored offer, the pack counts as it was when paid for.
static Offer findOffer(const std::string& productId, const std::string& transactionId, std::int64_t paidAt) {
    const auto otherReceipts = rowsWhere<Receipt>(
        [&](auto& receipt) { return receipt.product_id == productId && receipt.transaction_id != transactionId; });
    const auto freeOffers = rowsWhere<Offer>([&](auto& offer) {
        const bool isTaken = std::ranges::count(otherReceipts, offer.asked_at, &Receipt::created_at) > 0;
        return offer.product_id == productId && !isTaken;
    });
    if (freeOffers.empty()) return {.asked_at = paidAt};
    return freeOffers.back();
}

// ---- Receipts ----

static Receipt makeReceipt(const std::string& productId, const std::string& transactionId, const std::string& data,
                           const std::string& signature, std::int64_t paidAt = PWUtils::TimeUtil::getNow()) {
    const Offer offer = findOffer(productId, transactionId, paidAt);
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

// Returns false when the store has delivered this receipt before.
static bool storeNewReceipt(const Receipt& receipt) {
    const std::string& id = receipt.transaction_id;
    if (hasRowOf<Receipt>(id) || hasRowOf<PlayerPurchaseHistoryEntity>(id)) return false;
    Transaction together;
    PlayerDAO<Receipt>::getInstance()->addRecord(receipt);
    addToHistory(receipt);
    together.commit();
    return true;
}

static bool isInHistory(const std::string& productId, const std::string& transactionId) {
    return !PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()
                ->getDataByCondition({{"transaction_id", transactionId}, {"product_id", productId}})
                .empty();
}

void ServerService::saveReceipt(const std::string& productId, const std::string& transactionId,
                                const std::string& receipt, const std::string& signature) {
    if (storeNewReceipt(makeReceipt(productId, transactionId, receipt, signature))) return;
    const bool isAccepted = !hasRowOf<Receipt>(transactionId);
    if (isAccepted && db::isSaving()) NativeExt::InAppPurchaseBridge::execFinishTransaction(transactionId);
    if (auto* server = api()) server->requestDoubleRestoreLog(transactionId);
}

// ---- What an accepted receipt brings. Its coins are in the server's counts ----

// If another phone has sent the receipt, the server may have added fewer coins than the player was offered; a gift
// makes up for them. A refunded purchase has brought 0 coins, and nothing else either.
static void grantExtras(const Receipt& receipt, const VirtualCoinEntity& pack, int addedCoins) {
    PlayerDAO<Offer>::getInstance()->deleteBySentence("product_id = ? AND asked_at = ?",
                                                      {receipt.product_id, std::to_string(receipt.created_at)});
    if (addedCoins == 0) return;
    PurchaseService::recordPurchase(pack);
    gachas()->earnCoinBonusIfPossible(pack.type, receipt.created_at);
    const int missingCoins = receipt.total_amount - addedCoins;
    if (missingCoins > 0)
        game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Compensation,
                                         {std::string(GoodsCode::coin), missingCoins},
                                         "お申し込み時の枚数に足りなかったコインです。");
}

// A receipt that was sent twice counts once. The store keeps delivering the receipt until this has been saved.
static void completePurchase(const Receipt& receipt, const VirtualCoinEntity& pack, int addedCoins) {
    Transaction together;
    const bool isNew = hasRowOf<Receipt>(receipt.transaction_id);
    if (isNew) {
        PlayerDAO<Receipt>::getInstance()->deleteBySentence("transaction_id = ?", {receipt.transaction_id});
        grantExtras(receipt, pack, addedCoins);
    }
    together.commit([isNew, pack, id = receipt.transaction_id] {
        DataMigrationService::getInstance()->backup();  // the store is about to forget what an older one lacks
        if (isNew) PurchaseService::reportPurchase(pack);
        NativeExt::InAppPurchaseBridge::execFinishTransaction(id);
    });
}

// The server also lists packs that were redeemed with another save, such as the one on the player's old phone. Their
// coins are in the counts already; this grants the rest of them to the current save.
void ServerService::completePacks(const std::vector<ServerReply>& packs) {
    if (!db::isSaving()) return;  // what cannot be stored would come again with each answer
    const auto history = allRows<PlayerPurchaseHistoryEntity>();
    for (const ServerReply& entry : packs) {
        const std::string transactionId = entry.text(field::order);
        if (std::ranges::count(history, transactionId, &PlayerPurchaseHistoryEntity::transaction_id) > 0) continue;
        const std::int64_t paidAt = std::atoll(entry.decrypted(field::time).c_str());
        const Receipt receipt = makeReceipt(entry.text(field::product), transactionId, "", "", paidAt);
        const auto pack = getPurchaseInfo(receipt);
        if (!pack) continue;
        const int addedCoins = entry.obfuscated(field::newCoins);
        Transaction together;
        addToHistory(receipt);
        grantExtras(receipt, *pack, addedCoins);
        coins()->addExpectedChange(addedCoins, 0);
        together.commit([] { DataMigrationService::getInstance()->backup(); });
    }
}

// ---- Buying a pack: first the receipts that still wait, then the store, then the server ----

void ServerService::execPurchasing(const VirtualCoinEntity& pack, Answered done) {
    const std::string product = getPurchaseItemId(pack.type);
    const bool isPaid = !PlayerDAO<Receipt>::getInstance()->getDataByCondition({{"product_id", product}}).empty();
    retryValidatingReceipt([=, this](Outcome outcome) {
        // A pack may have been paid for while the server could not be reached, and the player was told to try again.
        if (outcome == Outcome::Done && !isPaid)
            buyInStore(pack, done);
        else
            notify(done, outcome);
    });
}

void ServerService::buyInStore(const VirtualCoinEntity& pack, const Answered& done) {
    // An older receipt may have used up the last purchase that this sale allows.
    const bool isSoldOut = isSaleItem(pack.type) && getPurchaseSaleCount(pack.type) < 1;
    if (!db::isSaving() || isSoldOut || !storeOffer(pack)) {
        notify(done, Outcome::Declined);
        return;
    }
    DataMigrationService::getInstance()->backup();  // else a restored save would not know of the offer

    const std::string product = getPurchaseItemId(pack.type);
    // Emptied when the store reports a failure. It may still sell the pack later, but then nobody waits any more.
    auto caller = std::make_shared<Answered>(done);
    auto redeem = whileAlive(this, [=](const Receipt& receipt) { coins()->redeem(receipt, pack, *caller); });
    auto bought = [=](const std::string& transactionId, const std::string& data, const std::string& signature) {
        const Receipt receipt = makeReceipt(product, transactionId, data, signature);
        // An older purchase of another pack may be paid only now, and be answered first.
        const bool isThisPurchase = storeNewReceipt(receipt) || isInHistory(product, transactionId);
        if (isThisPurchase) redeem(receipt);
        return isThisPurchase;
    };
    auto notBought = [=](bool isCancelled) {
        if (isCancelled) deleteLatestOffer(product);
        const Answered answer = std::exchange(*caller, nullptr);
        notify(answer, Outcome::Declined);
    };
    NativeExt::CommonNativeBridge::registerUserIdentifier(credentials().sid);  // the store notes who buys
    NativeExt::InAppPurchaseBridge::requestPurchasingForServer(product, bought, notBought, {});
}

void ServerService::retryValidatingReceipt(Answered done) { validateInTurn(allRows<Receipt>(), std::move(done)); }

void ServerService::validateInTurn(std::vector<Receipt> receipts, Answered done) {
    if (receipts.empty()) {
        notify(done, Outcome::Done);
        return;
    }
    const Receipt first = receipts.front();
    receipts.erase(receipts.begin());
    auto validateRest = [receipts, done, this](Outcome outcome) {
        if (outcome != Outcome::Done) {
            notify(done, outcome);
            return;
        }
        if (receipts.empty()) NativeExt::InAppPurchaseBridge::onValidatingReceiptCB();
        validateInTurn(receipts, done);
    };
    if (auto pack = getPurchaseInfo(first))
        coins()->redeem(first, *pack, validateRest);
    else
        validateRest(Outcome::Done);  // this receipt waits for newer master data, which has its pack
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
        completePurchase(receipt, pack, coins);
        notify(done, paid, hasCount);
    };
    send(request, accepted, std::move(failed));
}
