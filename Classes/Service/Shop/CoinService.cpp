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

// Pays with both kinds of coins. The player gets the goods when the server has taken the coins.
void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, Answered done) {
    const Deal deal{.kind = Deal::Purchase,
                    .item_code = purchase.itemCode,
                    .amount = purchase.amount,
                    .details = purchase.draw,
                    .paid_change = -paid,
                    .free_change = -free};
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

// completeSale() takes the item away when the server has added the coins.
void CoinService::sellForGCoin(int itemCode, int coins, Answered done) {
    const Deal deal{.kind = Deal::Sale, .item_code = itemCode, .free_change = coins};
    auto request = [=, this](const OnCoinCounts& accepted, const ServerService::Failed& failed) {
        const ServerItem soldItem{.code = itemCode, .count = 1, .coins = coins};
        api()->requestConvert({soldItem}, withPaidCount(_counts.paid, accepted), failed);
    };
    startDeal(deal, request, done);
}

void CoinService::getCoinAmountFromServer(StageId stage, Answered done) {
    auto onCounts = [this, done](auto&) { reportOutcome(done, Outcome::Done); };
    requestCounts(stage, onCounts, /*onFailure=*/done);
}

void CoinService::checkPendingDeals(Answered done) {
    if (canSendDeal()) {  // false while the outcome of a deal is unknown
        done(Outcome::Done);
        return;
    }
    // The server's new counts of coins show whether it has carried out the deal.
    auto onCounts = [=, this](auto&) {
        notifyCountsChanged();
        done(Outcome::Done);
    };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// Settles what was interrupted: first the deals in coins, then the packs of coins that were paid for in the store.
void CoinService::finishPendingDeals(Answered done) {
    // The server requires an id, which a new player does not have yet. If the store has already reported a payment that
    // was made on an earlier phone, its receipt is sent at the next start.
    const bool hasCredentials = !allRows<PlayerPurchaseEntity>().empty();
    const bool isAllFinished = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    if (!hasCredentials || isAllFinished) {
        notify(done, Outcome::Done);
        return;
    }
    auto sendReceipts = [done] { api()->retryValidatingReceipt(done); };
    const bool mustCheckDeals = !canSendDeal();  // a deal is only sent when the outcome of all older ones is known
    if (mustCheckDeals)  // the request for the counts also brings a new token, which the receipts need
        requestCounts(StageId::Launch, [sendReceipts](auto&) { sendReceipts(); }, /*onFailure=*/done);
    else
        sendReceipts();
}

// ---- A deal ----

// Checks older deals first: if this one is a retry, the player must not pay twice.
void CoinService::startDeal(const Deal& deal, const Request& request, const Answered& done) {
    if (canSendDeal()) {
        sendDeal(deal, request, done);
        return;
    }
    // If an older deal got no answer, the server's new counts of coins show whether it was carried out.
    auto onCounts = [=, this](const std::vector<Deal>& carriedOut) {
        onOlderDealsChecked(carriedOut, deal, request, done);
    };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// The drawn items may differ, as a second try at a gacha draws other ones.
static bool isSameDeal(const Deal& one, const Deal& other) {
    if (one.kind != other.kind || one.item_code != other.item_code || one.amount != other.amount) return false;
    const int price = one.paid_change + one.free_change;
    const int otherPrice = other.paid_change + other.free_change;
    const bool areSameGifts = one.kind != Deal::Gifts || one.details == other.details;
    return price == otherPrice && areSameGifts;
}

void CoinService::onOlderDealsChecked(const std::vector<Deal>& carriedOut, const Deal& deal, const Request& request,
                                      const Answered& done) {
    const bool hasSucceededBefore =
        std::ranges::any_of(carriedOut, [&](const Deal& older) { return isSameDeal(older, deal); });
    if (hasSucceededBefore) {
        reportOutcome(done, Outcome::Done);
        return;
    }
    const bool haveCountsChanged = !carriedOut.empty();
    if (haveCountsChanged) {
        const bool hasEnoughCoins = getPCoinCount() + deal.paid_change >= 0 && getGCoinCount() + deal.free_change >= 0;
        if (!hasEnoughCoins) {
            reportOutcome(done, Outcome::Declined);
            return;
        }
        notifyCountsChanged();
    }
    startDeal(deal, request, done);  // waits again if another caller has just sent a request
}

// After a move to another phone, this phone must not spend the coins.
static void sendUnlessMoved(const auto& request, const OnCoinCounts& accepted, const ServerService::Failed& failed) {
    using Result = DataMigrationService::Result;
    auto* migration = DataMigrationService::getInstance();
    if (!migration->hasMigrationId()) {  // a move to another phone needs this id
        request(accepted, failed);
        return;
    }
    migration->confirmMigrationProgress([=](Result progress) {
        const bool isStillHere = progress == Result::NotMoved;
        // If the server does not answer, the deal is refused, too: the coins stay as they are.
        if (isStillHere)
            request(accepted, failed);
        else
            failed(/*isRefused=*/true);
    });
}

// The record is stored first: if the answer gets lost, it is all that the game knows of the deal.
void CoinService::sendDeal(Deal deal, const Request& request, const Answered& done) {
    const bool isStored = storeDealRecord(deal);
    if (!isStored) {
        reportFailure(done);
        return;
    }
    DataMigrationService::getInstance()->backup();  // a save restored from the backup must know of the deal, too
    DataMigrationService::getInstance()->markUploadOutdated();  // if the player is moving to another phone
    _isRequestRunning = true;
    _areCountsCertain = false;  // until the server has answered
    auto accepted = [=, this](int paid, int free) { onDealAccepted(deal, {paid, free}, done); };
    auto failed = [=, this](bool isRefused) { onDealFailed(deal, isRefused, done); };
    sendUnlessMoved(request, accepted, failed);
}

void CoinService::onDealAccepted(const Deal& deal, const Counts& counts, const Answered& done) {
    setCounts(counts);
    const std::vector<Deal> completed = completeEachDeal({deal});
    if (completed.empty())
        reportFailure(done);  // the goods could not be saved; the game tries again at its next start
    else
        reportOutcome(done, Outcome::Done);
    endRequest(completed);
}

// Asks the server for the counts of coins: after a refusal, the game's own may be wrong. Without an answer, the new
// counts show whether the deal was carried out.
void CoinService::onDealFailed(const Deal& deal, bool isRefused, const Answered& done) {
    _isRequestRunning = false;
    if (isRefused)
        deleteDealRecord(deal);
    else
        requestCountsAgainLater();  // a slow server may carry out the deal only after the check below
    auto onCounts = [=, this](const std::vector<Deal>& carriedOut) { onFailedDealChecked(deal, carriedOut, done); };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// `carriedOut`: the deals that the server has carried out after all, though their answers were lost.
void CoinService::onFailedDealChecked(const Deal& deal, const std::vector<Deal>& carriedOut, const Answered& done) {
    const bool wasCarriedOut = std::ranges::count(carriedOut, deal.id, &Deal::id) > 0;
    if (wasCarriedOut) {
        reportOutcome(done, Outcome::Done);
    } else {
        notifyCountsChanged();  // the check has brought the server's present counts of coins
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

// Compares the counts with the baseline, to find out which pending deals the server has carried out:
//
//     The counts are the same.         The server has carried out no pending deal yet, but may still do it.
//     They differ by pending deals.    The server has carried out these deals: the player gets the goods.
//     They differ by something else.   Within a minute after a deal, the server may lag behind: the counts are ignored.
//                                      Later, something else has changed the coins, such as a refund.
//
// For example, deals for 20 and for 30 coins are pending. If the player has 30 coins less than before, the server has
// carried out the second one. A pack of coins whose receipt got no answer can explain a difference, too.
void CoinService::onCountsReceived(const Counts& counts) {
    const Counts baseline = getBaseline();
    const std::optional<std::vector<Deal>> carriedOut = inferCarriedOutDeals(baseline, counts);
    if (carriedOut) {
        setCountsAndCompleteDeals(counts, *carriedOut);
        return;
    }
    // Soon after a deal, the server may still send old counts. But if its last counts were already not the expected
    // ones, another phone has probably bought coins, and the new counts are right.
    const bool areOutdated = mayServerLagBehind() && areCountsExpected();
    setCountsAndCompleteDeals(areOutdated ? baseline : counts, /*carriedOut=*/{});
}

void CoinService::setCountsAndCompleteDeals(const Counts& counts, const std::vector<Deal>& carriedOut) {
    setCounts(counts);
    const std::vector<Deal> completed = completeEachDeal(carriedOut);
    deleteExpiredDeals();
    // The next counts are compared with these: a difference may show that a pending deal was carried out after all.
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

// P coins are the paid ones, which the player buys in the platform's store.
void CoinService::earnPCoin(const VirtualCoinEntity& pack, Answered done) {
    api()->execPurchasing(pack, [=, this](Outcome outcome) {
        notify(done, outcome);
        // The purchase has updated the counts, unless they were unknown after an earlier failure.
        const bool isBought = outcome == Outcome::Done;
        if (isBought && !isCoinCountCached() && !_isRequestRunning) sendCountsRequest(StageId::Shop);
    });
}

// Only the number of coins shows whether the server has carried out a pending deal. A pack's new coins would make that
// unclear, so its receipt waits until the outcome is known.
void CoinService::redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done) {
    const bool canSendNow = !_isRequestRunning && !hasUncheckedDeals();
    if (canSendNow) {
        sendReceipt(receipt, pack, done);
        return;
    }
    // Begins anew, as another caller may have sent a request by then.
    auto onCounts = [=, this](auto&) { redeem(receipt, pack, done); };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

void CoinService::sendReceipt(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack,
                              const Answered& done) {
    const bool wereCountsCertain = _areCountsCertain;
    _areCountsCertain = false;  // without an answer, nobody knows whether the server has added the coins
    _isRequestRunning = true;
    auto accepted = [=, this](std::optional<int> newPaidCount) {
        addPackToCounts(pack.getCoins(), newPaidCount);
        // The answer has no count of free coins. If that was uncertain before, it still is.
        _areCountsCertain = wereCountsCertain && newPaidCount;
        onPackCoinsAdded(done);
    };
    auto failed = [=, this](bool) {
        _isRequestRunning = false;
        clearCoinCountCache();  // the server may have added the coins
        reportFailureToAll(done);
    };
    api()->requestPurchaseCoin(receipt, pack, accepted, failed);
}

void CoinService::onPackCoinsAdded(const Answered& done) {
    // For a minute after a deal, the game takes unexpected counts for outdated ones. While its own counts are
    // uncertain, it must accept the server's.
    _lastDealAt = _areCountsCertain ? getNow() : never;
    reportOutcome(done, Outcome::Done);
    const bool areCountsNeeded = !_areCountsCertain && !_waiting.empty();
    if (areCountsNeeded)
        sendCountsRequest(StageId::Shop);  // its answer calls back those who wait
    else
        endRequest(/*completed=*/{});
}

void CoinService::addPackToCounts(int packCoins, std::optional<int> newPaidCount) {
    // If the server's count is the same as before, it already included these coins: an answer was lost, or another
    // phone has sent the receipt.
    const bool wereCoinsIncluded = newPaidCount == _counts.paid;
    if (!wereCoinsIncluded) expectCoinChange(packCoins, /*freeCoins=*/0);
    if (newPaidCount) _counts.paid = *newPaidCount;
}

// ---- The end of a request ----

// `completed`: the deals whose goods the player has just got. `areDealsChecked`: it is known which pending deals the
// server has carried out.
void CoinService::endRequest(const std::vector<Deal>& completed, bool areDealsChecked) {
    _isRequestRunning = false;
    if (!completed.empty()) {
        _lastDealAt = getNow();
        DataMigrationService::getInstance()->reuploadIfOutdated();
    }
    const std::vector<Waiting> callers = std::exchange(_waiting, {});  // emptied first: a callback may add a caller
    // While this is true, the callbacks can send new deals without asking for the counts again.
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

void CoinService::reportFailure(const Answered& done) {
    const bool hasMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    const bool isPlayerTold = db::hasSavingStopped() || hasMoved;  // each screen has an alert for these two cases
    if (isPlayerTold)
        ServerService::enableInput();  // despite its name, makes the screen show the alert about the move
    else
        ServerService::onFailedRequest();  // shows a message
    post([done] { notify(done, Outcome::Failed); });
}

void CoinService::reportFailureToAll(const Answered& done) {
    requestCountsAgainLater();
    const std::vector<Waiting> callers = std::exchange(_waiting, {});
    reportFailure([callers, done](Outcome outcome) {  // shows the player a single message for all
        for (const Waiting& caller : callers) notify(caller.onFailure, outcome);
        notify(done, outcome);
    });
}
