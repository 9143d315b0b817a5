// ServerService: buying packs of coins in the platform's store. The game may be killed at any time, so each step is
// stored in the player's save:
//
//     storeOffer()           Notes what the pack holds, before the store is asked. The player may pay the store days
//                            later, when the pack holds something else.
//     saveReceipt()          Stores the receipt when the player has paid. Until the server accepts it, it is the
//                            player's only proof of payment.
//     requestPurchaseCoin()  Sends the receipt to the server, which adds the coins.
//     completePurchase()     Deletes the accepted receipt, and grants what else came with the pack. Only then may the
//                            store forget the purchase.
//
// Not every purchase goes that way:
//
//     The player cancels.                  deleteLatestOffer() deletes the note.
//     The store reports a payment again.   If the purchase is already complete, saveReceipt() tells the store so.
//     The server does not answer.          The receipt stays. retryValidatingReceipt() sends it again at the next
//                                          start, return to the app, or purchase.
//     Another phone has sent the receipt.  The server names the pack when it tells the counts of coins.
//                                          importPurchasesFromOtherPhones() then grants what else came with the pack.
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
#include "Utils/OnlyOnce.h"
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

// ---- Offers: what a pack holds when the player orders it ----

// Notes what a pack of coins holds now, before the player pays for it in the store. The payment may come days later,
// when the shop has changed the pack, but still brings what is noted here. false: the note could not be saved, so the
// pack must not be sold.
static bool storeOffer(const VirtualCoinEntity& pack) {
    constexpr std::int64_t year = 365 * 86'400;
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    auto* offers = PlayerDAO<Offer>::getInstance();
    // The save notes what a pack holds when the player orders it, as the payment may come much later. After a year, the
    // note is deleted: whoever pays even later gets what the pack holds at that time.
    offers->deleteBySentence("asked_at < ?", {std::to_string(now - year)});
    const int status = offers->addRecord({.product_id = PurchaseService::getPurchaseItemId(pack.type),
                                          .coins = pack.getCoins(),
                                          .price = pack.price,
                                          .asked_at = now});
    return status == 0 && db::storeFrame();  // stored at once, as the phone may end the game while the store is shown
}

// Keeps earlier offers, as the player may still pay for an earlier purchase of the pack.
static void deleteLatestOffer(const std::string& productId) {
    PlayerDAO<Offer>::getInstance()->deleteBySentence(
        "id = (SELECT MAX(id) FROM player_coin_offer WHERE product_id = ?)", {productId});
    DataMigrationService::getInstance()->backup();  // else a restored save would still have this offer
}

static bool isReceiptFor(const Offer& offer, const Receipt& receipt) {
    return receipt.product_id == offer.product_id && receipt.created_at == offer.asked_at;
}

// Finds the offer for which the player has now paid: the latest one for this product that no other payment has used.
// None if the player has ordered the pack on another phone.
static std::optional<Offer> findOffer(const std::string& productId, const std::string& transactionId) {
    auto offers = rowsWhere<Offer>([&](const Offer& offer) { return offer.product_id == productId; });
    for (const Receipt& receipt : allRows<Receipt>()) {
        if (receipt.transaction_id == transactionId) continue;  // this payment's own receipt may be stored already
        std::erase_if(offers, [&](const Offer& offer) { return isReceiptFor(offer, receipt); });
    }
    if (offers.empty()) return std::nullopt;
    return offers.back();
}

static void deleteOffer(const Receipt& receipt) {
    PlayerDAO<Offer>::getInstance()->deleteBySentence("product_id = ? AND asked_at = ?",
                                                      {receipt.product_id, std::to_string(receipt.created_at)});
}

// ---- Receipts ----

// Adds to the store's receipt for a pack of coins what the player was offered: how many coins, at what price, and when.
// The player may pay days after the order, but still gets what the pack held then.
static Receipt makeReceipt(const std::string& productId, const std::string& transactionId, const std::string& data,
                           const std::string& signature, std::int64_t paidAt = PWUtils::TimeUtil::getNow()) {
    // storeOffer() has noted the offer when the player ordered the pack. If that was on another phone, there is none
    // here, and the time of the payment counts as that of the order.
    const Offer offer = findOffer(productId, transactionId).value_or(Offer{.asked_at = paidAt});
    return {.product_id = productId,
            .transaction_id = transactionId,
            .total_amount = offer.coins,  // 0 without an offer: the count then comes from the master data
            .price = offer.price,
            .receipt = data,
            .signature = signature,
            .created_at = offer.asked_at};  // the time of the order
}

static void addToHistory(const Receipt& receipt) {
    constexpr int android = 2;
    PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()->addRecord({.product_id = receipt.product_id,
                                                                      .transaction_id = receipt.transaction_id,
                                                                      .os_type = android,
                                                                      .created_at = receipt.created_at});
}

static bool isPaymentKnown(const std::string& transactionId) {
    return hasRowOf<Receipt>(transactionId) || hasRowOf<PlayerPurchaseHistoryEntity>(transactionId);
}

static void storeReceipt(const Receipt& receipt) {
    Transaction transaction;
    PlayerDAO<Receipt>::getInstance()->addRecord(receipt);
    addToHistory(receipt);
    transaction.commit();
}

static void finishIfComplete(const std::string& transactionId) {
    const bool isReceiptStored = hasRowOf<Receipt>(transactionId);
    if (isReceiptStored) return;         // the server has not added the coins yet
    if (db::hasSavingStopped()) return;  // after a failure, the check above may miss a stored receipt
    NativeExt::InAppPurchaseBridge::execFinishTransaction(transactionId);
}

// The store reports a payment again until it is told that the purchase is complete.
static void onRepeatedReport(const std::string& transactionId) {
    finishIfComplete(transactionId);
    ServerService* server = api();  // null until the game has loaded its data
    if (server) server->requestDoubleRestoreLog(transactionId);
}

void ServerService::saveReceipt(const std::string& productId, const std::string& transactionId,
                                const std::string& receipt, const std::string& signature) {
    if (isPaymentKnown(transactionId))
        onRepeatedReport(transactionId);
    else
        storeReceipt(makeReceipt(productId, transactionId, receipt, signature));
}

// ---- Buying a pack ----

// Called when the player buys a pack of coins. If an earlier payment for this pack has not brought the coins yet, its
// stored receipt brings them now, and the player must not pay again.
void ServerService::execPurchasing(const VirtualCoinEntity& pack, Answered done) {
    const std::string product = getPurchaseItemId(pack.type);
    // If an earlier payment for this pack has not brought the coins yet, its receipt is still stored. It is looked up
    // now, as retryValidatingReceipt() deletes it when the server accepts it.
    const bool isPaid = !PlayerDAO<Receipt>::getInstance()->getDataByCondition({{"product_id", product}}).empty();
    // Sends all stored receipts to the server. Done: it has accepted them, or there were none.
    retryValidatingReceipt([=, this](Outcome outcome) {
        const bool mustPay = outcome == Outcome::Done && !isPaid;
        if (mustPay)
            buyInStore(pack, done);
        else
            // Done: the player had already paid for this pack, and the server has now added its coins. So nothing is
            // left to pay.
            notify(done, outcome);
    });
}

// Notes what the pack of coins holds now, as the player may pay only days later. Then opens the store.
void ServerService::buyInStore(const VirtualCoinEntity& pack, const Answered& done) {
    // The receipt of an older purchase may just have used up the last pack of a sale.
    const bool isSoldOut = isSaleItem(pack.type) && getPurchaseSaleCount(pack.type) < 1;
    if (isSoldOut) return notify(done, Outcome::Declined);
    const bool isOfferStored = storeOffer(pack);
    if (!isOfferStored) return notify(done, Outcome::Declined);
    DataMigrationService::getInstance()->backup();  // else a restored save would lack the offer
    // With this id in the receipt, the server knows whose coins they are.
    NativeExt::CommonNativeBridge::registerUserIdentifier(credentials().sid);
    showStore(pack, done);
}

// Whether the store's report is about this product. The report does not name it, but the history of purchases does:
// saveReceipt() has usually added the payment there.
static bool isPaymentFor(const std::string& productId, const std::string& transactionId) {
    if (!isPaymentKnown(transactionId)) return true;  // a new payment counts as the one for which the game waits
    return !PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()
                ->getDataByCondition({{"transaction_id", transactionId}, {"product_id", productId}})
                .empty();
}

// nullopt: a late payment for another pack.
static std::optional<Receipt> receiveReceipt(const std::string& productId, const std::string& transactionId,
                                             const std::string& data, const std::string& signature) {
    if (!isPaymentFor(productId, transactionId)) return std::nullopt;
    const Receipt receipt = makeReceipt(productId, transactionId, data, signature);
    if (!isPaymentKnown(transactionId)) storeReceipt(receipt);  // usually done by saveReceipt()
    return receipt;
}

// Opens the platform's store, where the player pays for the pack or cancels. After a payment, `done` is called when the
// game's server has added the coins. If the player has not paid, `done` gets Outcome::Declined.
void ServerService::showStore(const VirtualCoinEntity& pack, const Answered& done) {
    const std::string product = getPurchaseItemId(pack.type);
    const Answered endPurchase = onlyOnce(done);  // the store may report a failure, and still sell the pack later
    // Sends the receipt of the payment to the game's server. The purchase ends with its answer.
    auto redeem = whileAlive(this, [=](const Receipt& receipt) { coins()->redeem(receipt, pack, endPurchase); });
    // The store calls onPaid() or onNotPaid().
    auto onPaid = [=](const std::string& transactionId, const std::string& data, const std::string& signature) {
        const std::optional<Receipt> receipt = receiveReceipt(product, transactionId, data, signature);
        if (receipt) redeem(*receipt);
        return receipt.has_value();  // false: the payment was for another pack, so the game goes on waiting
    };
    auto onNotPaid = [=](bool isCancelled) {
        // The save has a note of what the player was offered. It stays after a failure, as the payment may still come.
        if (isCancelled) deleteLatestOffer(product);
        endPurchase(Outcome::Declined);
    };
    NativeExt::InAppPurchaseBridge::requestPurchasingForServer(product, onPaid, onNotPaid);
}

// ---- Sending receipts to the server ----

void ServerService::retryValidatingReceipt(Answered done) { validateInTurn(allRows<Receipt>(), std::move(done)); }

// Sends the receipts of paid packs to the server, each after the answer to the one before. Stops at the first one that
// the server does not accept.
void ServerService::validateInTurn(std::vector<Receipt> receipts, Answered done) {
    if (receipts.empty()) {
        NativeExt::InAppPurchaseBridge::onValidatingReceiptCB();  // only does something on other platforms
        return notify(done, Outcome::Done);
    }
    const Receipt first = receipts.front();
    receipts.erase(receipts.begin());
    const std::optional<VirtualCoinEntity> pack = getPurchaseInfo(first);
    if (!pack) return validateInTurn(receipts, done);  // the receipt is kept until newer master data has the pack
    coins()->redeem(first, *pack, [=, this](Outcome outcome) {
        if (outcome == Outcome::Done)
            validateInTurn(receipts, done);
        else
            notify(done, outcome);
    });
}

// The player has paid for a pack of coins in the store. The receipt proves it to the server, which then adds the coins.
void ServerService::requestPurchaseCoin(const Receipt& receipt, const VirtualCoinEntity& pack, OnPaidCoinCount done,
                                        Failed failed) {
    const bool isRegistered = !credentials().user_id.empty() && !credentials().token.empty();
    if (!isRegistered) return failed(/*isRefused=*/true);
    ServerRequest request = post("/api/vd").user().token().platform();
    request.raw("tr", "\"\"").raw("appleReceipt", "\"\"");  // always empty: only Apple's store has these receipts
    // The next functions only differ in how they write a value: the server expects a certain form of each field.
    request.encoded("googleData", receipt.receipt);
    request.encoded("googleSignature", receipt.signature);
    request.obfuscated(field::newCoins, pack.getCoins());
    request.encrypted(field::packPrice, std::to_string(pack.price));
    // When the player orders a pack, this phone notes the offer: what the pack holds. Without such a note, another
    // phone has probably ordered it. The server marks the pack, as its coins may belong to the player there.
    if (!receipt.hasOffer()) request.raw(field::isNotOrdered, 1);
    auto accepted = [=, this](const ServerReply& reply) { onReceiptAccepted(reply, receipt, pack, done); };
    send(request, accepted, std::move(failed));
}

// ---- What the player gets for an accepted receipt, apart from the coins, which the server has added ----

// The player gets as many coins as the pack held when it was ordered, which only this phone has noted. If another phone
// has sent the receipt first, it has asked for what the pack held by then, which may be less.
static void grantMissingCoins(int coins) {
    if (coins <= 0) return;
    game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Compensation, {std::string(GoodsCode::coin), coins},
                                     "お申し込み時の枚数に足りなかった分のコインです。");
}

static void grantExtras(const Receipt& receipt, const VirtualCoinEntity& pack, int addedCoins) {
    if (addedCoins == 0) return;  // the purchase was refunded, or is another player's
    PurchaseService::recordPurchase(pack);
    gachas()->earnCoinBonusIfPossible(pack.type, receipt.created_at);
    grantMissingCoins(receipt.total_amount - addedCoins);
}

// Called when the server has accepted a pack's receipt, and added the coins: now the player gets the pack's extras.
static void completePurchase(const Receipt& receipt, const VirtualCoinEntity& pack, int addedCoins) {
    Transaction transaction;
    // A receipt may be sent several times, but brings the extras only once: the first answer deletes it.
    const bool isFirstAnswer = hasRowOf<Receipt>(receipt.transaction_id);
    if (isFirstAnswer) {
        PlayerDAO<Receipt>::getInstance()->deleteBySentence("transaction_id = ?", {receipt.transaction_id});
        deleteOffer(receipt);
        grantExtras(receipt, pack, addedCoins);
    }
    // The store delivers the receipt again and again until it is told that the purchase is finished. So this comes
    // last, when the goods are saved and backed up.
    transaction.commit([isFirstAnswer, pack, id = receipt.transaction_id] {
        DataMigrationService::getInstance()->backup();
        if (isFirstAnswer) PurchaseService::reportPurchase(pack);
        NativeExt::InAppPurchaseBridge::execFinishTransaction(id);
    });
}

// The server has accepted the receipt of a pack of coins, and added the coins. Now the player also gets the gifts that
// come with the pack. `done` gets the player's new number of paid coins, if the server has told it.
void ServerService::onReceiptAccepted(const ServerReply& reply, const Receipt& receipt, const VirtualCoinEntity& pack,
                                      const OnPaidCoinCount& done) {
    std::optional<int> newPaidCount;  // if it stays empty, CoinService asks for the number before the next deal
    if (reply.has(field::paidCoins)) newPaidCount = reply.decryptedNumber(field::paidCoins);
    // If the reply does not tell how many coins were added, all were. It can be fewer, such as none after a refund.
    int addedCoins = pack.getCoins();
    if (reply.has(field::newCoins)) addedCoins = reply.decryptedNumber(field::newCoins);
    updateToken(reply);
    completePurchase(receipt, pack, addedCoins);
    notify(done, newPaidCount);
}

// The player has bought a pack of coins on another phone, and the server has added the coins. The gifts that come with
// the pack are granted here.
static void importPurchaseFromOtherPhone(const ServerReply& purchase, int addedCoins) {
    const std::int64_t paidAt = std::atoll(purchase.decrypted(field::time).c_str());
    const Receipt receipt = makeReceipt(purchase.text(field::product), purchase.text(field::order), /*data=*/"",
                                        /*signature=*/"", paidAt);
    const auto pack = PurchaseService::getPurchaseInfo(receipt);
    if (!pack) return;  // the server names the purchase again, until newer master data has the pack
    Transaction transaction;
    addToHistory(receipt);
    deleteOffer(receipt);  // there is one if the player has ordered the pack on this phone
    grantExtras(receipt, *pack, addedCoins);
    // Tells CoinService that the number of coins has changed because of this pack. Otherwise it could take the change
    // for the effect of a purchase in the game whose answer was lost.
    coins()->expectCoinChange(addedCoins, /*freeCoins=*/0);
    transaction.commit([] { DataMigrationService::getInstance()->backup(); });
}

// The store has refunded a pack of coins, so the server has taken its coins back: `addedCoins` is below 0.
static void importRefund(const ServerReply& refund, int addedCoins) {
    Transaction transaction;
    addToHistory({.product_id = refund.text(field::product),
                  .transaction_id = refund.text(field::order),
                  .created_at = PWUtils::TimeUtil::getNow()});
    // Tells CoinService why coins are missing. Otherwise the player could seem to have spent them on a purchase in the
    // game whose answer got lost.
    coins()->expectCoinChange(addedCoins, /*freeCoins=*/0);
    transaction.commit();
}

// The server has told which packs of coins the player has bought lately, on any phone. Those that this phone does not
// know yet bring their gifts now, and go into its history. A refund is listed as a purchase with fewer than 0 coins.
void ServerService::importPurchasesFromOtherPhones(const std::vector<ServerReply>& purchases) {
    if (db::hasSavingStopped()) return;  // the history would not be saved, and each call would grant the same gifts
    for (const ServerReply& purchase : purchases) {
        const bool isInHistory = hasRowOf<PlayerPurchaseHistoryEntity>(purchase.text(field::order));
        if (isInHistory) continue;
        const int addedCoins = purchase.decryptedNumber(field::newCoins);
        if (addedCoins < 0)
            importRefund(purchase, addedCoins);
        else
            importPurchaseFromOtherPhone(purchase, addedCoins);
    }
}
