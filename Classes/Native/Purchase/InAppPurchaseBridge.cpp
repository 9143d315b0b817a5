#include "Native/Purchase/InAppPurchaseBridge.h"
#include "engine/base/Log.h"
#include "engine/platform/Java.h"

using engine::askJava, engine::javaCall;

namespace NativeExt::InAppPurchaseBridge {

// What the game has to be told when the store answers. The Java side calls the functions at the end of this file, which
// run these callbacks.
static Callback<const std::string&> whenSucceeded;
static TakeReceipt whenSucceededWithReceipt;
static Callback<bool> whenFailed;
static Callback<> whenFinished, retryReceipts, finishTransaction;
static Callback<const Prices&> whenPriced;

void initPurhcaseFramework(Callback<> retry) {
    retryReceipts = std::move(retry);
    whenSucceededWithReceipt = nullptr;  // set before the game has started over; the screen that waited for it is gone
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

// Called when the store delivers a receipt. Usually, it belongs to the purchase that the game has requested. But it may
// also belong to an older one, which the player has paid for only now.
void execSuccessWithReceiptCB(const std::string& transaction, const std::string& receipt,
                              const std::string& signature) {
    // Emptied before the call, as the callback may start another purchase.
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

// Called when a purchase has failed. The store may still report its success later, so whenFinished stays set. A store
// also refuses a purchase while it believes that the last one is unfinished. askForPurchases() makes it deliver that
// one again, so that the game can finish it.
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
