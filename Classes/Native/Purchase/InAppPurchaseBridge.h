#pragma once
#include "Native/Callback.h"
#include <map>
#include <string>
#include <vector>

// The platform's store, where the player pays with money. The store answers a request for a purchase with a receipt, or
// reports that the purchase has failed.
namespace NativeExt::InAppPurchaseBridge {

using Prices = std::map<std::string, std::string>;  // texts such as "¥120", by product id
// Returns false if the receipt is for an older purchase, for which the player has paid only now. The game then goes on
// waiting for the requested one.
using TakeReceipt =
    std::function<bool(const std::string& transaction, const std::string& receipt, const std::string& signature)>;

// `retry` has to send unconfirmed receipts to the game's server again. It is called when the store is ready, and when
// the store reports a purchase for which the game is not waiting, such as an older one that was paid only now.
void initPurhcaseFramework(Callback<> retry);
// Asks the store for purchases that are paid, but not finished, such as a payment that was made outside the game.
void askForPurchases();
void restorePurchasing();

// For goods that the game's server need not confirm.
void requestPurchasing(const std::string& productId, Callback<const std::string&> succeeded, Callback<> failed,
                       Callback<> finished = {});
// For goods that the server must confirm. `failed` receives true if the player has cancelled the purchase. If it
// receives false, the payment may still come through later, or the player may still cancel it.
void requestPurchasingForServer(const std::string& productId, TakeReceipt succeeded, Callback<bool> failed,
                                Callback<> finished = {});
// The store's answer is lost if the player leaves the game and the phone then closes the store's window. So ten seconds
// after the return, a purchase for which the game still waits counts as failed.
void onReturnToGame();
// Tells the store that the player has the goods. Otherwise, the store would deliver the receipt again at each start of
// the game.
void execFinishTransaction(const std::string& transaction);

void getProductPrice(Callback<const Prices&> answered);  // of all products
void clearGetPricesCB();

// Only the stores of other platforms need the following functions. There, the game itself has to observe transactions
// and to finish purchases, and can ask what the player has bought.
inline void addTransactionObserver() {}
inline void onValidatingReceiptCB() {}
void setFinishTransactionCB(Callback<> finish);
void execFinishTransaction();
inline Callback<const std::string&, const std::string&> _retryPlatformPurchaseProcessCB;
void execRetryPlatformPurchaseProcessCB(const std::string& product, const std::string& transaction);
std::vector<std::string> getPurchasedItems();  // always empty: the store does not tell what was bought

// The Java side calls these functions when the store answers.
void execSuccessCB(const std::string& transaction);
void execSuccessWithReceiptCB(const std::string& transaction, const std::string& receipt, const std::string& signature);
void execFailedCB();
void execCancelledCB();  // the purchase was cancelled; unlike after execFailedCB(), no payment can follow
void execGetPricesCB(const Prices& prices);
void execRetryValidatingReceipt();

}  // namespace NativeExt::InAppPurchaseBridge
