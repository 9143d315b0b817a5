#pragma once
#include "Native/Callback.h"
#include <map>
#include <string>
#include <vector>

// The platform's store. A purchase is asked for once and answered once: with a receipt, or as failed.
namespace NativeExt::InAppPurchaseBridge {

using Prices = std::map<std::string, std::string>;  // by product id, as the store writes them
// Tells whether the receipt is that of the purchase. An older one may be paid only now, and be answered first.
using TakeReceipt =
    std::function<bool(const std::string& transaction, const std::string& receipt, const std::string& signature)>;

// `retry` resends the unconfirmed receipts: when the store is ready, and when it has sold what nobody waits for.
void initPurhcaseFramework(Callback<> retry);
// Has the store deliver again what is paid and not finished, such as a payment that was made outside the game.
void askForPurchases();
void restorePurchasing();

// Two ways to buy: for goods that the game's server need not confirm, and for those that it must. The latter hear with
// a failure whether the purchase is cancelled. Otherwise the player may still pay for it.
void requestPurchasing(const std::string& productId, Callback<const std::string&> succeeded, Callback<> failed,
                       Callback<> finished);
void requestPurchasingForServer(const std::string& productId, TakeReceipt succeeded, Callback<bool> failed,
                                Callback<> finished);
// Tells the store that the goods were granted. Until then it delivers the receipt again at every start.
void execFinishTransaction(const std::string& transaction);

void getProductPrice(Callback<const Prices&> answered);
void clearGetPricesCB();

// Other platforms' stores need more than this one: they want to be watched and to hear of validated receipts, they
// let the game end a purchase and take one up again, and they know what the player owns.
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
