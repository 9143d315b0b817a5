#include "Native/Purchase/InAppPurchaseBridge.h"
#include "engine/base/Log.h"
#include "engine/platform/Java.h"

using engine::askJava, engine::javaCall;

namespace NativeExt::InAppPurchaseBridge {

static Callback<const std::string&> whenSucceeded;
static TakeReceipt whenSucceededWithReceipt;
static Callback<bool> whenFailed;
static Callback<> whenFinished, retryReceipts, finishTransaction;
static Callback<const Prices&> whenPriced;

void initPurhcaseFramework(Callback<> retry) {
    retryReceipts = std::move(retry);
    whenSucceededWithReceipt = nullptr;  // the game has started over: nobody waits for it any more
    askForPurchases();
}

void askForPurchases() { askJava("execInitPurchase", {}, execRetryValidatingReceipt); }

void restorePurchasing() { javaCall("restorePurchase"); }

void requestPurchasing(const std::string& productId, Callback<const std::string&> succeeded, Callback<> failed,
                       Callback<> finished) {
    whenSucceeded = std::move(succeeded);
    whenFailed = [failed = std::move(failed)](bool) { engine::notify(failed); };
    whenFinished = std::move(finished);
    askJava("requestPurchasing", {productId}, execFailedCB);
}

void requestPurchasingForServer(const std::string& productId, TakeReceipt succeeded, Callback<bool> failed,
                                Callback<> finished) {
    whenSucceededWithReceipt = std::move(succeeded);
    whenFailed = std::move(failed);
    whenFinished = std::move(finished);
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
    runOnce(whenFinished);
}

void execSuccessWithReceiptCB(const std::string& transaction, const std::string& receipt,
                              const std::string& signature) {
    // Emptied first, as the callback may start another purchase.
    auto takeReceipt = std::exchange(whenSucceededWithReceipt, nullptr);
    const bool isAwaited = takeReceipt && takeReceipt(transaction, receipt, signature);
    if (!isAwaited) {
        whenSucceededWithReceipt = std::move(takeReceipt);  // the receipt that it waits for may still come
        execRetryValidatingReceipt();
        return;
    }
    whenFailed = nullptr;  // releases the screen that the callback holds
    runOnce(whenFinished);
}

// The store may still report a success, so whenFinished is kept. It may also have refused the purchase because it does
// not know that the last one was finished. askForPurchases() has it deliver that one again, which finishes it.
static void fail(bool isCancelled) {
    runOnce(whenFailed, isCancelled);
    runAndKeep(whenFinished);
    askForPurchases();
}
void execFailedCB() { fail(false); }
void execCancelledCB() { fail(true); }

void execGetPricesCB(const Prices& prices) { runAndKeep(whenPriced, prices); }
void execRetryValidatingReceipt() { runAndKeep(retryReceipts); }

}  // namespace NativeExt::InAppPurchaseBridge
