#pragma once
#include "Native/Callback.h"
#include <map>
#include <string>
#include <vector>

// The platform's store. It answers a purchase with a receipt, or reports a failure.
namespace NativeExt::InAppPurchaseBridge {

using Prices = std::map<std::string, std::string>;  // such as "¥120", by product id
// Returns false if the receipt is for an older purchase, paid only now. The game then goes on waiting for the requested
// one.
using TakeReceipt =
    std::function<bool(const std::string& transaction, const std::string& receipt, const std::string& signature)>;

// `retry` has to send unconfirmed receipts to the game's server again. It is called when the store is ready, and when
// it reports a purchase for which the game does not wait, such as an old one that was paid only now.
void initPurhcaseFramework(Callback<> retry);
// Asks for paid, but unfinished purchases, such as a payment outside the game.
void askForPurchases();
void restorePurchasing();

// For goods that the game's server need not confirm.
void requestPurchasing(const std::string& productId, Callback<const std::string&> succeeded, Callback<> failed,
                       Callback<> finished = {});
// For goods that the server must confirm. `failed` receives true if the player has cancelled; after false, the payment
// may still come through, or be cancelled.
void requestPurchasingForServer(const std::string& productId, TakeReceipt succeeded, Callback<bool> failed,
                                Callback<> finished = {});
// If the player leaves the game, and the phone closes the store's window, the store's answer is lost. So ten seconds
// after the return, a purchase without an answer counts as failed.
void onReturnToGame();
// Call this when the player has the goods, else the store delivers the receipt again at each start.
void execFinishTransaction(const std::string& transaction);

void getProductPrice(Callback<const Prices&> answered);
void clearGetPricesCB();

// Only for other platforms, where the game itself has to observe transactions and finish purchases.
inline void addTransactionObserver() {}
inline void onValidatingReceiptCB() {}
void setFinishTransactionCB(Callback<> finish);
void execFinishTransaction();
inline Callback<const std::string&, const std::string&> _retryPlatformPurchaseProcessCB;
void execRetryPlatformPurchaseProcessCB(const std::string& product, const std::string& transaction);
std::vector<std::string> getPurchasedItems();  // always empty on this platform

// Called by the Java side when the store answers.
void execSuccessCB(const std::string& transaction);
void execSuccessWithReceiptCB(const std::string& transaction, const std::string& receipt, const std::string& signature);
void execFailedCB();
void execCancelledCB();  // unlike after execFailedCB(), no payment can follow
void execGetPricesCB(const Prices& prices);
void execRetryValidatingReceipt();

}  // namespace NativeExt::InAppPurchaseBridge
