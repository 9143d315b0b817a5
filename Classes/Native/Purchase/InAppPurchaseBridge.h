#pragma once
#include "Native/Callback.h"
#include <map>
#include <string>
#include <vector>

// The platform's store. A purchase is asked for once and answered once: with a receipt, or as failed.
namespace NativeExt::InAppPurchaseBridge {

using Prices = std::map<std::string, std::string>;  // by product id, as the store writes them
// Returns whether the receipt belongs to the purchase that was asked for. The player may pay for an older purchase only
// now, and then the store reports that one first.
using TakeReceipt =
    std::function<bool(const std::string& transaction, const std::string& receipt, const std::string& signature)>;

// `retry` sends unconfirmed receipts to the server again. It is called when the store is ready, and when the store
// reports a purchase that no callback waits for.
void initPurhcaseFramework(Callback<> retry);
// Has the store deliver again what is paid and not finished, such as a payment that was made outside the game.
void askForPurchases();
void restorePurchasing();

// Buys goods that the game's server need not confirm.
void requestPurchasing(const std::string& productId, Callback<const std::string&> succeeded, Callback<> failed,
                       Callback<> finished);
// Buys goods that the server must confirm. `failed` gets whether the purchase was cancelled; otherwise the player may
// still pay for it.
void requestPurchasingForServer(const std::string& productId, TakeReceipt succeeded, Callback<bool> failed,
                                Callback<> finished);
// Tells the store that the goods were granted. Until then it delivers the receipt again at every start.
void execFinishTransaction(const std::string& transaction);

void getProductPrice(Callback<const Prices&> answered);
void clearGetPricesCB();

// For other platforms' stores, which also need an observer and a notice of each validated receipt, let the game finish
// and resume purchases, and know what the player owns.
inline void addTransactionObserver() {}
inline void onValidatingReceiptCB() {}
void setFinishTransactionCB(Callback<> finish);
void execFinishTransaction();
inline Callback<const std::string&, const std::string&> _retryPlatformPurchaseProcessCB;
void execRetryPlatformPurchaseProcessCB(const std::string& product, const std::string& transaction);
std::vector<std::string> getPurchasedItems();  // always empty here

void execSuccessCB(const std::string& transaction);
void execSuccessWithReceiptCB(const std::string& transaction, const std::string& receipt, const std::string& signature);
void execFailedCB();
void execCancelledCB();  // failed, and nobody will pay for it later
void execGetPricesCB(const Prices& prices);
void execRetryValidatingReceipt();

}  // namespace NativeExt::InAppPurchaseBridge
