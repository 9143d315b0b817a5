#include "Service/Shop/CoinService.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/Balance.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include <algorithm>
#include <optional>

using namespace engine;
using PWUtils::TimeUtil::getNow;
using Deal = PlayerCoinDealEntity;
using Counts = CoinService::Counts;

// ---- What the game asks for ----

CoinShares CoinService::getShares(int price, bool isPaidOnly) const {
    const int free = isPaidOnly ? 0 : std::min(price, getGCoinCount());
    const int paid = price - free;
    // If _counts.paid is below 0, the player has to pay this debt, too.
    const int lacking = paid > 0 ? std::max(paid - _counts.paid, 0) : 0;
    return {paid, free, lacking};
}

// The player pays for a purchase with both kinds of coins added up, and gets the goods when the server has taken them.
void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, Answered done) {
    // For the save: with this, the player gets the goods, even if the game was killed before the answer came.
    const Deal deal{.kind = Deal::Purchase,
                    .item_code = purchase.itemCode,
                    .amount = purchase.amount,
                    .details = purchase.draw,  // the items that were drawn from a gacha
                    .paid_change = -paid,
                    .free_change = -free};
    // startDeal() first stores the deal in the save, and then calls this to let the server take the coins. `yields` are
    // the items that were drawn from a gacha: the server only keeps a record of them.
    auto request = [=](const OnCoinCounts& accepted, const ServerService::Failed& failed) {
        api()->requestConsumeCoin(paid, free, purchase.itemCode, purchase.amount, purchase.yields, accepted, failed);
    };
    startDeal(deal, request, done);
}

// For answers that have only the count of free coins: adds the count of paid coins, which has not changed.
static OnFreeCoinCount withPaidCount(int paid, const OnCoinCounts& accepted) {
    return [=](int free) { accepted(paid, free); };
}

void CoinService::earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds, Answered done) {
    const Deal deal{.kind = Deal::Gifts, .details = PWUtils::StringUtil::join_int(giftIds, ","), .free_change = amount};
    auto request = [=, this](const OnCoinCounts& accepted, const ServerService::Failed& failed) {
        api()->requestEarnFreeCoin(amount, type, withPaidCount(_counts.paid, accepted), failed);
    };
    startDeal(deal, request, done);
}

// The player sells a room item for free coins ("G coins"). When the server has added them, completeSale() takes the
// item away.
void CoinService::sellForGCoin(int itemCode, int coins, Answered done) {
    const Deal deal{.kind = Deal::Sale, .item_code = itemCode, .free_change = coins};
    // startDeal() calls this to ask the server for the coins, as soon as no older deal is in the way. The server's
    // answer then leads to `accepted` or `failed`.
    auto request = [=, this](const OnCoinCounts& accepted, const ServerService::Failed& failed) {
        const ServerItem soldItem{.code = itemCode, .count = 1, .coins = coins};
        // `accepted` needs the player's new numbers of both kinds of coins. This answer only has the free ones, so
        // withPaidCount() adds the paid ones, which a sale does not change.
        api()->requestConvert({soldItem}, withPaidCount(_counts.paid, accepted), failed);
    };
    startDeal(deal, request, done);
}

void CoinService::getCoinAmountFromServer(StageId stage, Answered done) {
    auto onCounts = [this, done](auto&) { reportOutcome(done, Outcome::Done); };
    requestCounts(stage, onCounts, /*onFailure=*/done);
}

// Called before the game asks for the coins of a gift. It may have done so before, and only the server's answer was
// lost: then the gift is marked as received before `done` is called, and the game need not ask again.
void CoinService::checkPendingDeals(Answered done) {
    if (canSendDeal()) {  // a new deal can only be sent if the game knows how all older ones have ended
        done(Outcome::Done);
        return;
    }
    // The server is asked how many coins the player has, which shows whether it has carried out the older deals. If so,
    // the player gets what they bring, and only then is onCounts() called.
    auto onCounts = [=, this](auto&) {
        notifyCountsChanged();
        done(Outcome::Done);
    };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// Called at the start and after a return to the game: completes purchases that were interrupted, in this order:
//
//     1. What was bought for coins. If the server's answer was lost, the player's number of coins shows whether it has
//        carried out the purchase.
//     2. Packs of coins that were paid for in the store. The server adds the coins when it gets the receipts. This
//        comes last, as it changes the number of coins.
void CoinService::finishPendingDeals(Answered done) {
    // A new player has no id yet, without which the server refuses all this. The next start then takes care of it.
    const bool hasCredentials = !allRows<PlayerPurchaseEntity>().empty();
    const bool isAllFinished = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    if (!hasCredentials || isAllFinished) {
        notify(done, Outcome::Done);
        return;
    }
    auto sendReceipts = [done] { api()->retryValidatingReceipt(done); };
    if (canSendDeal()) {  // the outcome of all older deals is known
        sendReceipts();
        return;
    }
    // Asks for the number of coins. The answer also has a new token, which the receipts need.
    auto onCounts = [this, sendReceipts](auto&) {
        notifyCountsChanged();  // after a return to the game, a screen may wait for what the deals have brought
        sendReceipts();
    };
    requestCounts(StageId::Launch, onCounts, /*onFailure=*/done);
}

// ---- A deal ----

// Called when the player buys or sells something for coins, or receives coins. If an older deal got no answer, the game
// first finds out what became of it: the player may be trying the same again, and must not pay twice.
void CoinService::startDeal(const Deal& deal, const Request& request, const Answered& done) {
    if (canSendDeal()) {  // the outcome of all older deals is known
        sendDeal(deal, request, done);
        return;
    }
    // The server is asked how many coins the player has, which shows whether it has carried out the older deals. Then
    // the new one is sent, if it is still needed.
    auto onCounts = [=, this](const std::vector<Deal>& carriedOut) {
        onOlderDealsChecked(carriedOut, deal, request, done);
    };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);  // Shop: only for the server's statistics
}

// The drawn items may differ, as a second try at a gacha draws other ones.
static bool isSameDeal(const Deal& one, const Deal& other) {
    if (one.kind != other.kind || one.item_code != other.item_code || one.amount != other.amount) return false;
    const int price = one.paid_change + one.free_change;
    const int otherPrice = other.paid_change + other.free_change;
    const bool areSameGifts = one.kind != Deal::Gifts || one.details == other.details;
    return price == otherPrice && areSameGifts;
}

// The player wants to buy something, for example, but the game did not know yet how older deals had ended. Now it knows
// that the server has carried out those in `carriedOut`. The new deal is sent, unless it only repeats one of them, or
// they have left too few coins for it.
void CoinService::onOlderDealsChecked(const std::vector<Deal>& carriedOut, const Deal& deal, const Request& request,
                                      const Answered& done) {
    // After an error message, players try the same again. But if the server has carried out the first attempt, the
    // player has the goods by now, and must not pay again.
    const bool hasSucceededBefore =
        std::ranges::any_of(carriedOut, [&](const Deal& older) { return isSameDeal(older, deal); });
    if (hasSucceededBefore) {
        reportOutcome(done, Outcome::Done);
        return;
    }
    // When the player agreed to the price, the game did not know yet what the older deals had cost.
    const bool haveCountsChanged = !carriedOut.empty();
    if (haveCountsChanged) {
        const bool hasEnoughCoins = getPCoinCount() + deal.paid_change >= 0 && getGCoinCount() + deal.free_change >= 0;
        if (!hasEnoughCoins) {
            reportOutcome(done, Outcome::Declined);
            return;
        }
        notifyCountsChanged();  // the screens show what the older deals have cost
    }
    startDeal(deal, request, done);  // waits again if another caller has just sent a request
}

// Sends a request about coins, unless the player has moved to another phone: then this phone must not spend them.
static void sendUnlessMoved(const auto& request, const OnCoinCounts& accepted, const ServerService::Failed& failed) {
    using Result = DataMigrationService::Result;
    auto* migration = DataMigrationService::getInstance();
    if (!migration->hasMigrationId()) {  // a move to another phone needs this id
        request(accepted, failed);
        return;
    }
    migration->confirmMigrationProgress([=](Result progress) {
        const bool isStillHere = progress == Result::NotMoved;
        // If the server does not tell whether the player has moved, nothing is sent either. For the caller, this is the
        // same as a refusal: the coins stay as they are.
        if (isStillHere)
            request(accepted, failed);
        else
            failed(/*isRefused=*/true);
    });
}

// Asks the server to carry out a deal, for example to take the coins for a purchase. The save gets a record of it
// first: if the answer is lost, the game can still find out later whether the player has paid.
void CoinService::sendDeal(Deal deal, const Request& request, const Answered& done) {
    const bool isStored = storeDealRecord(deal);
    if (!isStored) {
        reportFailure(done);
        return;
    }
    DataMigrationService::getInstance()->backup();  // so that a restored save also has the record of this deal
    // For a move to another phone, the player's save may have been uploaded already. That copy now lacks this deal, so
    // endRequest() uploads the save again.
    DataMigrationService::getInstance()->markUploadOutdated();
    _isRequestRunning = true;
    _areCountsCertain = false;  // until the server has answered
    auto accepted = [=, this](int paid, int free) { onDealAccepted(deal, {paid, free}, done); };
    auto failed = [=, this](bool isRefused) { onDealFailed(deal, isRefused, done); };
    sendUnlessMoved(request, accepted, failed);  // a player who already plays on another phone spends no coins here
}

// The server has carried out a deal: it has taken the coins for a purchase, for example. Only now does the player get
// the goods, as it could have refused.
void CoinService::onDealAccepted(const Deal& deal, const Counts& counts, const Answered& done) {
    setCounts(counts);
    const std::vector<Deal> completed = completeEachDeal({deal});  // gives the player the goods
    if (completed.empty())
        reportFailure(done);  // the goods could not be saved; the game tries again at its next start
    else
        reportOutcome(done, Outcome::Done);
    // Deals that have waited for the end of this one now go on. onOlderDealsChecked() compares each with `completed`:
    // if it is the same purchase again, it is not sent, and the player does not pay twice.
    endRequest(completed);
}

// The server has refused a deal, such as a purchase, or has not answered. In both cases, the game now asks it how many
// coins the player has, and calls `done` after that. Without an answer, this number shows whether the deal was carried
// out after all. After a refusal, it corrects the game's own number, which may have been too high.
void CoinService::onDealFailed(const Deal& deal, bool isRefused, const Answered& done) {
    _isRequestRunning = false;
    if (isRefused)
        deleteDealRecord(deal);  // certainly not carried out
    else
        requestCountsAgainLater();  // asks again in a minute, as a slow server may carry out the deal only then
    // When the server has told the number of coins, onFailedDealChecked() calls `done`.
    auto onCounts = [=, this](const std::vector<Deal>& carriedOut) { onFailedDealChecked(deal, carriedOut, done); };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);  // without the number, `done` gets Outcome::Failed
}

// A deal, such as a purchase, has seemed to fail. Since then, the player's number of coins has shown which deals the
// server has carried out after all: `carriedOut`. If this one is among them, only its answer was lost, and the player
// has got the goods.
void CoinService::onFailedDealChecked(const Deal& deal, const std::vector<Deal>& carriedOut, const Answered& done) {
    const bool wasCarriedOut = std::ranges::count(carriedOut, deal.id, &Deal::id) > 0;
    if (wasCarriedOut) {
        reportOutcome(done, Outcome::Done);
    } else {
        // The screens show the new number of coins. After a success, reportOutcome() takes care of this.
        notifyCountsChanged();
        reportFailure(done);
    }
}

// ---- New counts ----

// True if the game does not know whether the server has carried out an older deal, such as a purchase. Before it sends
// another deal or a receipt, it then has to ask for the player's number of coins, which shows this.
bool CoinService::hasUncheckedDeals() const { return !_areDealsChecked && !allRows<Deal>().empty(); }

// Whether a deal can be sent without asking for the counts first.
bool CoinService::canSendDeal() const {
    const bool areCountsKnown = _isCached && _areCountsCertain && areCountsExpected();
    return !_isRequestRunning && areCountsKnown && !hasUncheckedDeals();
}

void CoinService::requestCounts(StageId stage, OnCounts onCounts, Answered onFailure) {
    _waiting.push_back({std::move(onCounts), std::move(onFailure)});
    if (!_isRequestRunning) sendCountsRequest(stage);  // else the running request brings the counts, too
}

void CoinService::sendCountsRequest(StageId stage) {
    _isRequestRunning = true;
    auto received = [this](int paid, int free) { onCountsReceived({paid, free}); };
    auto failed = [this](bool) { onCountsUnavailable(); };
    api()->getCoinAmountInfo(stage, received, failed);
}

// The server has told how many coins the player has. This shows what became of purchases whose answers were lost. For
// example, the player had 100 coins, and has tried to buy things for 20 and for 30 coins:
//
//     100 coins       The server has carried out neither purchase.
//     80, 70 or 50    It has carried out one of them, or both: the player gets the goods.
//     Another number  Something else has changed it, such as a refund, and the player gets no goods. But for a minute
//                     after a purchase, the server may still tell an old number, which is ignored.
void CoinService::onCountsReceived(const Counts& counts) {
    // How many coins the player has if the server has carried out none of the purchases whose answers were lost.
    const Counts baseline = getBaseline();
    const std::optional<std::vector<Deal>> carriedOut = inferCarriedOutDeals(baseline, counts);
    if (carriedOut) {  // the new counts have an explanation: the server has carried out these deals, or none
        setCountsAndCompleteDeals(counts, *carriedOut);
        return;
    }
    // Nothing explains the new counts. For a minute after a deal, the server may still tell old ones, which are
    // ignored. But if its last counts already differed from those that the game had worked out, the game is wrong, for
    // example about a pack of coins that was bought on another phone. Then the new ones count.
    const bool areOutdated = mayServerLagBehind() && areCountsExpected();
    setCountsAndCompleteDeals(areOutdated ? baseline : counts, /*carriedOut=*/{});
}

// The server has told how many coins the player has. By this number, it has carried out the deals in `carriedOut`,
// though its answers were lost: the player now gets the goods.
void CoinService::setCountsAndCompleteDeals(const Counts& counts, const std::vector<Deal>& carriedOut) {
    setCounts(counts);
    const std::vector<Deal> completed = completeEachDeal(carriedOut);  // gives the player the goods
    deleteExpiredDeals();
    // Notes the number: if the server's next one differs, it has probably carried out another deal. This must come
    // after completeEachDeal(), which subtracts the prices from the noted number: `counts` is already without them.
    setBaseline(counts);
    // If callers wait for the number, endRequest() now calls them, and they update the screens.
    if (_waiting.empty()) notifyCountsChanged();
    endRequest(completed, /*areDealsChecked=*/true);
}

void CoinService::setCounts(const Counts& counts) {
    _counts = counts;
    _isCached = true;
    _areCountsCertain = true;
}

void CoinService::onCountsUnavailable() {
    _isRequestRunning = false;
    if (!_areCountsCertain) clearCoinCountCache();  // the next screen, or the next return to the app, asks again
    const bool isPlayerWaiting = !_waiting.empty();
    if (isPlayerWaiting) reportFailureToAll(/*done=*/{});  // a request in the background needs no message
}

// In a minute, a slow server may have carried out the deal, or may be reachable again.
void CoinService::requestCountsAgainLater() {
    constexpr float minute = 60;
    scheduleOnce(this, "look_again", minute, [this] {
        const bool isNeeded = !isCoinCountCached() || !allRows<Deal>().empty();
        if (isNeeded && !_isRequestRunning) sendCountsRequest(StageId::Shop);
    });
}

// ---- Packs from the store ----

// "P coins" are paid coins, which the store sells in packs.
void CoinService::earnPCoin(const VirtualCoinEntity& pack, Answered done) {
    api()->execPurchasing(pack, [=, this](Outcome outcome) {
        notify(done, outcome);
        // The shop shows the new number of coins. If an earlier failure has left it unknown, the server is asked.
        const bool isBought = outcome == Outcome::Done;
        if (isBought && !isCoinCountCached() && !_isRequestRunning) sendCountsRequest(StageId::Shop);
    });
}

// The player has paid for a pack of coins in the store. The server adds the coins when it gets the receipt. But first,
// the game finds out whether the server has carried out older purchases whose answers were lost: only the player's
// number of coins shows this, and the pack will change it.
void CoinService::redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done) {
    const bool canSendNow = !_isRequestRunning && !hasUncheckedDeals();
    if (canSendNow) {
        sendReceipt(receipt, pack, done);
        return;
    }
    // Called when the server has told the number of coins, and the older purchases are settled. By then, another
    // request may be running, so redeem() begins again with the check above.
    auto onCounts = [=, this](auto&) { redeem(receipt, pack, done); };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// The receipt proves to the server that the player has paid for the pack. It then adds the coins.
void CoinService::sendReceipt(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack,
                              const Answered& done) {
    // While a request has no answer, the game's own numbers of coins may be wrong: they are not certain.
    const bool wereCountsCertain = _areCountsCertain;
    _areCountsCertain = false;
    _isRequestRunning = true;
    auto accepted = [=, this](std::optional<int> newPaidCount) {
        addPackToCounts(pack.getCoins(), newPaidCount);
        // Certain again if the answer has told the number of paid coins. It never tells that of the free ones: if they
        // were uncertain before, they still are.
        _areCountsCertain = wereCountsCertain && newPaidCount;
        onPackCoinsAdded(done);  // also ends the request
    };
    // Called when the server refuses the receipt, or does not answer.
    auto failed = [=, this](bool) {
        _isRequestRunning = false;
        clearCoinCountCache();     // the server may have added the coins
        reportFailureToAll(done);  // also to deals that have waited for the end of this request
    };
    api()->requestPurchaseCoin(receipt, pack, accepted, failed);
}

// The server has added the coins of a pack that the player has bought. Now the screens show them, and deals that have
// waited for the end of this request go on.
void CoinService::onPackCoinsAdded(const Answered& done) {
    // For a minute after a deal, onCountsReceived() ignores a number of coins that the game does not expect, as the
    // server may still tell an old one. But if an answer was lost, the game's own number may be wrong, and the server's
    // next one must count. So the game then forgets when the last deal was.
    _lastDealAt = _areCountsCertain ? getNow() : never;
    reportOutcome(done, Outcome::Done);
    const bool areCountsNeeded = !_areCountsCertain && !_waiting.empty();
    if (areCountsNeeded)
        sendCountsRequest(StageId::Shop);  // the waiting deals go on after the answer
    else
        endRequest(/*completed=*/{});  // they go on now; empty, as a pack does not count as a deal
}

void CoinService::addPackToCounts(int packCoins, std::optional<int> newPaidCount) {
    // If the server's count is the same as before, it already included these coins: an answer was lost, or another
    // phone has sent the receipt.
    const bool wereCoinsIncluded = newPaidCount == _counts.paid;
    if (!wereCoinsIncluded) expectCoinChange(packCoins, /*freeCoins=*/0);
    if (newPaidCount) _counts.paid = *newPaidCount;
}

// ---- The end of a request ----

// Called when a request about coins has ended, and the game knows how many coins the player has. Other deals that have
// waited for this now go on. `completed`: the deals whose goods the player has just got. `areDealsChecked`: the
// server's counts have just shown what became of older deals.
void CoinService::endRequest(const std::vector<Deal>& completed, bool areDealsChecked) {
    _isRequestRunning = false;
    if (!completed.empty()) {
        _lastDealAt = getNow();
        DataMigrationService::getInstance()->reuploadIfOutdated();
    }
    const std::vector<Waiting> callers = std::exchange(_waiting, {});  // emptied first: a callback may add a caller
    // Most callers now want to send a deal of their own. But while an older one has no answer, canSendDeal() makes them
    // ask for the number of coins first. If the server has just told it, they need not: this flag, which is only true
    // while they are called, lets them send at once.
    _areDealsChecked = areDealsChecked;
    for (const Waiting& caller : callers) caller.onCounts(completed);
    _areDealsChecked = false;
}

void CoinService::reportOutcome(const Answered& done, Outcome outcome) {
    post(whileAlive(this, [done, outcome] {
        notify(done, outcome);
        dispatchEvent(GameEvent::updateCoinCount);
    }));
    notifyBalanceChanged();
}

// A request about coins has failed. The player sees an error message. But if the reason is that the game can no longer
// save, or that the player has moved to another phone, the screen has an alert of its own for it.
void CoinService::reportFailure(const Answered& done) {
    const bool hasMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    const bool isPlayerTold = db::hasSavingStopped() || hasMoved;
    if (isPlayerTold)
        // Despite its name, sends an event, on which the screen shows an alert if the player has moved to another
        // phone. If saving has stopped, the player has already seen an error.
        ServerService::enableInput();
    else
        ServerService::onFailedRequest();
    post([done] { notify(done, Outcome::Failed); });
}

// A request has failed, and the number of coins is still unknown. So everything that waits for this number fails, too,
// such as a purchase. `done` is the callback of the failed request itself. It is empty if that request only asked for
// the number, as all its callers are in _waiting.
void CoinService::reportFailureToAll(const Answered& done) {
    requestCountsAgainLater();
    const std::vector<Waiting> callers = std::exchange(_waiting, {});
    reportFailure([callers, done](Outcome outcome) {  // shows the player a single message for all
        for (const Waiting& caller : callers) notify(caller.onFailure, outcome);
        notify(done, outcome);
    });
}
