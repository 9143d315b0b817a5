// Purchases in the platform's store, whose receipts the server validates. Until it has, a receipt is all that the
// player has for the money.
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/PlayerPurchaseHistoryEntity.h"
#include "GameManager.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Service/ServerService.h"
#include "Utils/TimeUtil.h"

using engine::whileAlive;
using Receipt = PlayerPurchaseReceiptEntity;

static std::optional<Receipt> findReceipt(const std::string& transactionId) {
    std::vector<Receipt> found;
    PlayerDAO<Receipt>::getInstance()->getEntityDataListByCondition(found, {{"transaction_id", transactionId}});
    if (found.empty()) return {};
    return found.front();
}

// False: it is kept already.
static bool keep(const std::string& productId, const std::string& transactionId, const std::string& data,
                 const std::string& signature) {
    if (findReceipt(transactionId)) return false;
    Receipt receipt;
    receipt.product_id = productId;
    receipt.transaction_id = transactionId;
    receipt.receipt = data;
    receipt.signature = signature;
    receipt.created_at = PWUtils::TimeUtil::getNow();
    PlayerDAO<Receipt>::getInstance()->addRecord(receipt);

    PlayerPurchaseHistoryEntity entry;
    entry.product_id = productId;
    entry.transaction_id = transactionId;
    entry.os_type = 2;
    entry.created_at = receipt.created_at;
    PlayerDAO<PlayerPurchaseHistoryEntity>::getInstance()->addRecord(entry);
    return true;
}

void ServerService::saveReceipt(const std::string& productId, const std::string& transactionId,
                                const std::string& receipt, const std::string& signature) {
    if (keep(productId, transactionId, receipt, signature)) return;
    if (auto* server = GameManager::getInstance()->getServerSvc()) server->requestDoubleRestoreLog(transactionId);
}

void ServerService::execPurchasing(const VirtualCoinEntity& pack, std::function<void()> failed, Purchased done) {
    retryValidatingReceipt([=, this] {
        std::string product = getPurchaseItemId(pack.type);
        auto validate = whileAlive(this, [=, this](auto& receipt) { requestPurchaseCoin(receipt, pack, done); });
        auto bought = [=](const std::string& transactionId, const std::string& data, const std::string& signature) {
            keep(product, transactionId, data, signature);  // usually the store has handed it over before
            if (auto receipt = findReceipt(transactionId)) validate(*receipt);
        };
        NativeExt::InAppPurchaseBridge::requestPurchasingForServer(product, bought, failed, {});
    });
}

void ServerService::retryValidatingReceipt(std::function<void()> done) {
    std::vector<Receipt> receipts;
    PlayerDAO<Receipt>::getInstance()->getAllEntityDataList(receipts);
    validateNext(std::move(receipts), std::move(done));
}

void ServerService::validateNext(std::vector<Receipt> receipts, std::function<void()> done) {
    if (receipts.empty()) {
        if (done) done();
        return;
    }
    Receipt receipt = receipts.front();
    receipts.erase(receipts.begin());
    auto next = [=, this](int, bool) { validateNext(receipts, done); };
    // Without its pack nobody knows what a receipt is worth: it waits for other master data.
    if (auto pack = getPurchaseInfo(receipt.product_id))
        requestPurchaseCoin(receipt, *pack, next);
    else
        next(0, false);
}

void ServerService::requestPurchaseCoin(const Receipt& receipt, const VirtualCoinEntity& pack, Purchased done) {
    PlayerPurchaseEntity player = credentials();
    if (player.user_id.empty() || player.token.empty()) return releaseInput();
    ServerRequest request = post("/api/vd").user().token().platform();
    request.raw("tr", "\"\"").raw("appleReceipt", "\"\"");
    request.encoded("googleData", receipt.receipt).encoded("googleSignature", receipt.signature);
    request.obfuscated("ac", pack.amount + pack.bonus).encrypted("aj", std::to_string(pack.price));
    send(request, [receipt, pack, done = std::move(done)](const ServerReply& reply) {
        bool hasCount = reply.has("cn");
        int paid = hasCount ? reply.obfuscated("cn") : 0;
        updateToken(reply);
        // A receipt that was on its way twice counts once.
        if (findReceipt(receipt.transaction_id)) {
            PlayerDAO<Receipt>::getInstance()->deleteBySentence("id = ?", {std::to_string(receipt.id)});
            recordPurchase(pack);
        }
        if (done) done(paid, hasCount);
    });
}
