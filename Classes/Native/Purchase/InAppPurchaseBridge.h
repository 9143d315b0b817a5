#pragma once
#include "Native/Callback.h"
#include <map>
#include <string>
#include <vector>

// The platform's store, where the player pays with money. The store answers a request for a purchase with a receipt, or
// reports that the purchase has failed.
namespace NativeExt::InAppPurchaseBridge {

using Prices = std::map<std::string, std::string>;  // texts such as "¥120", by product id
// Called with a receipt from the store. Returns whether the receipt belongs to the requested purchase. If not, it
// belongs to an older purchase, for which the player has paid only now, and the requested one can still succeed later.
using TakeReceipt =
    std::function<bool(const std::string& transaction, const std::string& receipt, const std::string& signature)>;

// Connects to the store. `retry` has to send unconfirmed receipts to the game's server again. `retry` is called when
// the store is ready, and when the store reports a purchase for which the game does not wait.
void initPurhcaseFramework(Callback<> retry);
// Asks the store for all purchases that are paid, but not finished, such as a payment that was made outside the game.
void askForPurchases();
void restorePurchasing();

// Buys goods that the game's server need not confirm.
void requestPurchasing(const std::string& productId, Callback<const std::string&> succeeded, Callback<> failed,
                       Callback<> finished = {});
// Buys goods that the server must confirm. `failed` receives whether the purchase was cancelled. If not, the player may
// still pay for the goods later.
void requestPurchasingForServer(const std::string& productId, TakeReceipt succeeded, Callback<bool> failed,
                                Callback<> finished = {});
// Tells the store that the player has the goods. Otherwise, the store would deliver the receipt again at each start of
// the game.
void execFinishTransaction(const std::string& transaction);

void getProductPrice(Callback<const Prices&> answered);  // requests the prices of all products
void clearGetPricesCB();                                 // forgets the callback of getProductPrice()

// The following functions are for the stores of other platforms. There, the game has to observe transactions and to
// finish purchases by itself, and can ask for all that the player has bought.
inline void addTransactionObserver() {}
inline void onValidatingReceiptCB() {}
void setFinishTransactionCB(Callback<> finish);
void execFinishTransaction();
inline Callback<const std::string&, const std::string&> _retryPlatformPurchaseProcessCB;
void execRetryPlatformPurchaseProcessCB(const std::string& product, const std::string& transaction);
std::vector<std::string> getPurchasedItems();  // returns an empty list on this platform

// The Java side calls these functions when the store answers.
void execSuccessCB(const std::string& transaction);
void execSuccessWithReceiptCB(const std::string& transaction, const std::string& receipt, const std::string& signature);
void execFailedCB();
void execCancelledCB();  // the player has cancelled the purchase, and so cannot pay for it later
void execGetPricesCB(const Prices& prices);
void execRetryValidatingReceipt();

}  // namespace NativeExt::InAppPurchaseBridge
