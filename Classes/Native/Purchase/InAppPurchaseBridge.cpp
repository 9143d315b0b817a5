#include "Native/Purchase/InAppPurchaseBridge.h"
#include "engine/base/Log.h"
#include "engine/platform/Java.h"

using engine::askJava, engine::javaCall;

namespace NativeExt::InAppPurchaseBridge {

// The callbacks for the store's answers. When the store has answered, the Java side calls the functions at the end of
// this file, which run these callbacks.
static Callback<const std::string&> whenSucceeded;
static TakeReceipt whenSucceededWithReceipt;
static Callback<bool> whenFailed;
static Callback<> whenFinished, retryReceipts, finishTransaction;
static Callback<const Prices&> whenPriced;

void initPurhcaseFramework(Callback<> retry) {
    retryReceipts = std::move(retry);
    whenSucceededWithReceipt = nullptr;  // the game has started again, without the screen that set this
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

// Called when the store delivers a receipt: for the purchase that the game has requested, or for an older purchase, for
// which the player has paid only now.
void execSuccessWithReceiptCB(const std::string& transaction, const std::string& receipt,
                              const std::string& signature) {
    // Empties the callback before the call, as the call may start another purchase, which sets a new callback.
    TakeReceipt takeReceipt = std::exchange(whenSucceededWithReceipt, nullptr);
    bool isRequested = false;
    if (takeReceipt) isRequested = takeReceipt(transaction, receipt, signature);
    if (isRequested) {
        whenFailed = nullptr;  // else the callback would keep its screen in memory
        runOnce(whenFinished);
    } else {
        whenSucceededWithReceipt = std::move(takeReceipt);  // the requested purchase's receipt may still come
        execRetryValidatingReceipt();  // lets the game ask its server for the goods of the older purchase
    }
}

// Called when a purchase has failed. The store may still report its success later, so whenFinished stays set. The
// purchase may also have failed because an older purchase is still unfinished. askForPurchases() makes the store
// deliver the receipt of the older purchase again, so that the game can finish that purchase.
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
