#include "Native/Purchase/InAppPurchaseBridge.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/platform/Java.h"

using engine::askJava, engine::javaCall;

namespace NativeExt::InAppPurchaseBridge {

struct Purchase {
    TakeReceipt takeReceipt;  // for goods that the server must confirm
    Callback<bool> failed;
    Callback<> finished;
};
static Purchase requested;
static Callback<const std::string&> whenSucceeded;  // for goods that the server need not confirm
static Callback<> retryReceipts, finishTransaction;
static Callback<const Prices&> whenPriced;

void initPurhcaseFramework(Callback<> retry) {
    retryReceipts = std::move(retry);
    requested.takeReceipt = nullptr;  // after a restart, no screen waits for the earlier purchase
    askForPurchases();
}

void askForPurchases() { askJava("execInitPurchase", {}, execRetryValidatingReceipt); }

void restorePurchasing() { javaCall("restorePurchase"); }

void requestPurchasing(const std::string& productId, Callback<const std::string&> succeeded, Callback<> failed,
                       Callback<> finished) {
    whenSucceeded = std::move(succeeded);
    requested.failed = [failed = std::move(failed)](bool) { engine::notify(failed); };
    requested.finished = std::move(finished);
    askJava("requestPurchasing", {productId}, execFailedCB);
}

void requestPurchasingForServer(const std::string& productId, TakeReceipt succeeded, Callback<bool> failed,
                                Callback<> finished) {
    requested = {.takeReceipt = std::move(succeeded), .failed = std::move(failed), .finished = std::move(finished)};
    askJava("requestPurchasing", {productId}, execFailedCB);
}

void execFinishTransaction(const std::string& transaction) {
    javaCall("finishPurchase", transaction);
    execFinishTransaction();
}

void getProductPrice(Callback<const Prices&> answered) {
    whenPriced = std::move(answered);
    askJava("getProductPrices", {}, [] { execGetPricesCB({}); });
}

void clearGetPricesCB() { whenPriced = nullptr; }

void setFinishTransactionCB(Callback<> finish) { finishTransaction = std::move(finish); }
void execFinishTransaction() { runAndKeep(finishTransaction); }

void execRetryPlatformPurchaseProcessCB(const std::string& product, const std::string& transaction) {
    runAndKeep(_retryPlatformPurchaseProcessCB, product, transaction);
}

std::vector<std::string> getPurchasedItems() {
    engine::logError("getPurchasedItems: this platform's store does not tell what was bought");
    return {};
}

void execSuccessCB(const std::string& transaction) {
    runOnce(whenSucceeded, transaction);
    runOnce(requested.finished);
}

// The player has paid, and the store sends the receipt, which the game has saved already. Usually, it is for what the
// player has just ordered. But it can also be for an older order, which was paid only now.
void execSuccessWithReceiptCB(const std::string& transaction, const std::string& receipt,
                              const std::string& signature) {
    // takeReceipt() returns false if the receipt is for an older order. Otherwise, the game may already request the
    // next purchase during this call, and so write into `requested`.
    Purchase purchase = std::exchange(requested, {});
    const bool isRequested = purchase.takeReceipt && purchase.takeReceipt(transaction, receipt, signature);
    if (isRequested) {
        engine::notify(purchase.finished);
    } else {
        // The receipt is for an older order, which was paid only now. The server gets it, and adds the goods. The game
        // goes on waiting for the payment of the latest order.
        requested = std::move(purchase);
        execRetryValidatingReceipt();
    }
}

// Even after a failure, the store may report a success later, so `finished` stays set. If an older, unfinished purchase
// was in the way, askForPurchases() makes the store deliver its receipt again.
static void fail(bool isCancelled) {
    runOnce(requested.failed, isCancelled);
    runAndKeep(requested.finished);
    askForPurchases();
}
void execFailedCB() { fail(false); }
void execCancelledCB() { fail(true); }

void onReturnToGame() {
    constexpr double secondsToWait = 10;
    engine::postAfter(secondsToWait, [failed = requested.failed] {
        const bool hasStoreAnswered = !requested.failed;
        if (!hasStoreAnswered) engine::notify(failed, /*isCancelled=*/false);
    });
}

void execGetPricesCB(const Prices& prices) { runAndKeep(whenPriced, prices); }
void execRetryValidatingReceipt() { runAndKeep(retryReceipts); }

}  // namespace NativeExt::InAppPurchaseBridge
