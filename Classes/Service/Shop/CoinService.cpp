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
    const Deal deal{.kind = Deal::Purchase,
                    .item_code = purchase.itemCode,
                    .amount = purchase.amount,
                    .details = purchase.draw,  // a gacha's drawn items, which the player gets after the payment
                    .paid_change = -paid,
                    .free_change = -free};
    auto request = [=](const OnCoinCounts& accepted, const ServerService::Failed& failed) {
        // `purchase.yields` has the same drawn items, but only for the server's records.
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

// The player sells a room item for free coins ("G coins"). When these are added, completeSale() takes the item away.
void CoinService::sellForGCoin(int itemCode, int coins, Answered done) {
    const Deal deal{.kind = Deal::Sale, .item_code = itemCode, .free_change = coins};
    // Called by startDeal(), maybe only after it has settled older deals.
    auto request = [=, this](const OnCoinCounts& accepted, const ServerService::Failed& failed) {
        const ServerItem soldItem{.code = itemCode, .count = 1, .coins = coins};
        // `accepted` expects both numbers of coins, but the server only tells the free ones. So withPaidCount() adds
        // the number of paid ones, which a sale does not change.
        api()->requestConvert({soldItem}, withPaidCount(_counts.paid, accepted), failed);
    };
    startDeal(deal, request, done);
}

void CoinService::getCoinAmountFromServer(StageId stage, Answered done) {
    auto onCounts = [this, done](auto&) { reportOutcome(done, Outcome::Done); };
    requestCounts(stage, onCounts, /*onFailure=*/done);
}

// Called before the player tries again what has seemed to fail, such as a purchase. If only the server's answer was
// lost, the player gets the goods now. `done` gets Outcome::Done when the game knows how all deals have ended.
void CoinService::checkPendingDeals(Answered done) {
    if (canSendDeal()) {  // true only if the game knows this already
        done(Outcome::Done);
        return;
    }
    // The player's number of coins shows what the server has carried out. When it comes, onCountsReceived() gives the
    // player those goods, and then calls this function.
    auto onCounts = [=, this](auto&) {
        notifyCountsChanged();
        done(Outcome::Done);
    };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// Called at the start and after a return to the game, which may have been killed during a purchase. First finds out
// which purchases and other deals in coins the server has carried out. Then sends it the receipts of packs of coins
// that the player has paid for in the store.
void CoinService::finishPendingDeals(Answered done) {
    // A new player gets an id from the server later in this start. Without it, the server accepts no requests, so
    // everything else waits for the next start.
    const bool hasCredentials = !allRows<PlayerPurchaseEntity>().empty();
    const bool isAllFinished = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    if (!hasCredentials || isAllFinished) {
        notify(done, Outcome::Done);
        return;
    }
    auto sendReceipts = [done] { api()->retryValidatingReceipt(done); };
    const bool mustCheckDeals = !canSendDeal();  // such as after a purchase whose answer was lost
    // Only the player's number of coins shows whether that purchase was carried out. The server tells it before it gets
    // the receipts, as their coins change it. The answer also has a new token, which the receipts need.
    if (mustCheckDeals)
        requestCounts(StageId::Launch, [sendReceipts](auto&) { sendReceipts(); }, /*onFailure=*/done);
    else
        sendReceipts();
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

// Called before a new deal, such as a purchase, if the answers to older ones were lost. By the player's number of
// coins, the server has carried out the deals in `carriedOut`. The new one is not sent if it only repeats one of them,
// or if too few coins are left.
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
    const bool haveCountsChanged = !carriedOut.empty();  // the older deals may have used up the coins for this one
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
    DataMigrationService::getInstance()->backup();  // so that a restored save has the record, too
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
    // Other deals may have waited for the end of this one. If one of them is the same purchase again, it finds this one
    // in `completed`, and the player does not pay twice.
    endRequest(completed);
}

// The server has refused a deal, such as a purchase, or has not answered. Before `done` learns how the deal has ended,
// the server is asked for the player's number of coins. Without an answer, this number shows whether the deal was
// carried out after all. After a refusal, the game's own number may be wrong.
void CoinService::onDealFailed(const Deal& deal, bool isRefused, const Answered& done) {
    _isRequestRunning = false;
    if (isRefused)
        deleteDealRecord(deal);  // certainly not carried out
    else
        requestCountsAgainLater();  // in a minute, as a slow server may carry out the deal only after the check below
    // Calls `done` when the number is known.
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

// Until the server's next counts show what became of the pending deals, no deal or receipt may be sent.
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

// The server has told how many coins the player has. This shows which pending deals it has carried out, though its
// answers were lost:
//
//     The number is as before.            None of them.
//     It differs by the price of deals.   These: the player gets the goods.
//     It differs by something else.       None of them. Something else has changed the number, such as a refund. But in
//                                         the minute after a deal, the server may still tell an old number, which is
//                                         ignored.
//
// For example, purchases for 20 and for 30 coins are pending. If the player has 30 coins less than before, the second
// one was carried out.
void CoinService::onCountsReceived(const Counts& counts) {
    const Counts baseline = getBaseline();  // what the player has if no pending deal was carried out
    const std::optional<std::vector<Deal>> carriedOut = inferCarriedOutDeals(baseline, counts);
    if (carriedOut) {  // the first two cases; in the first, the list is empty
        setCountsAndCompleteDeals(counts, *carriedOut);
        return;
    }
    // The last case. If the number before this one was unexpected, too, the server does not lag behind: another phone
    // has probably bought a pack of coins.
    const bool areOutdated = mayServerLagBehind() && areCountsExpected();
    setCountsAndCompleteDeals(areOutdated ? baseline : counts, /*carriedOut=*/{});
}

// The server has told how many coins the player has. By this number, it has carried out the deals in `carriedOut`,
// though its answers were lost: the player now gets the goods.
void CoinService::setCountsAndCompleteDeals(const Counts& counts, const std::vector<Deal>& carriedOut) {
    setCounts(counts);
    const std::vector<Deal> completed = completeEachDeal(carriedOut);
    deleteExpiredDeals();
    // If the server's next number differs from this one, it has probably carried out another deal. This comes after the
    // deals above, as each of them has changed the expected number by its price.
    setBaseline(counts);
    if (_waiting.empty()) notifyCountsChanged();  // otherwise the callers in _waiting announce the new counts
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
    // The game is certain of its counts of coins as long as every request has got its answer.
    const bool wereCountsCertain = _areCountsCertain;
    _areCountsCertain = false;  // until the answer to this one comes
    _isRequestRunning = true;
    auto accepted = [=, this](std::optional<int> newPaidCount) {
        addPackToCounts(pack.getCoins(), newPaidCount);
        // The answer has no count of free coins. If that was uncertain before, it still is.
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
    // For a minute after a deal, the game takes unexpected counts from the server for outdated ones, and ignores them.
    // But if an answer was lost, the game's own counts may be wrong. `never` makes it accept the server's next ones at
    // once.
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
    // Usually, while the outcome of a deal is unknown, no new one is sent before the server has told the number of
    // coins again. It has just done so for these callers: the flag lets them send their deals at once.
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
        // Despite its name, lets the screen show its alert about the move.
        ServerService::enableInput();
    else
        ServerService::onFailedRequest();
    post([done] { notify(done, Outcome::Failed); });
}

// A request has failed, and the number of coins is still unknown. So everything that waits for this number fails, too,
// such as a purchase. `done` belongs to the failed request itself; none if that was only for the number.
void CoinService::reportFailureToAll(const Answered& done) {
    requestCountsAgainLater();
    const std::vector<Waiting> callers = std::exchange(_waiting, {});
    reportFailure([callers, done](Outcome outcome) {  // shows the player a single message for all
        for (const Waiting& caller : callers) notify(caller.onFailure, outcome);
        notify(done, outcome);
    });
}
