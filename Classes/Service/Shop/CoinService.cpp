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
    // If _counts.paid is below 0, the player owes these coins, and has to pay them, too.
    const int lacking = paid > 0 ? std::max(paid - _counts.paid, 0) : 0;
    return {paid, free, lacking};
}

// Pays for a purchase with `paid` and `free` coins. The player gets the goods when the server has taken the coins.
void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, Answered done) {
    const Deal deal{.kind = Deal::Purchase,
                    .item_code = purchase.itemCode,
                    .amount = purchase.amount,
                    .details = purchase.draw,
                    .paid_change = -paid,  // the player loses these coins
                    .free_change = -free};
    auto request = [=](const OnCoinCounts& accepted, const ServerService::Failed& failed) {
        api()->requestConsumeCoin(paid, free, purchase.itemCode, purchase.amount, purchase.yields, accepted, failed);
    };
    startDeal(deal, request, done);
}

// Returns a callback for answers of the server that have only the count of free coins. The callback passes this count
// to `accepted`, together with `paid`, the known count of paid coins.
static OnFreeCoinCount withPaidCount(int paid, const OnCoinCounts& accepted) {
    return [=](int free) { accepted(paid, free); };
}

// Called when the player receives gifts of coins from the gift box: asks the server to add the coins. `type` lists the
// reasons for the gifts, for the server.
void CoinService::earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds, Answered done) {
    const Deal deal{.kind = Deal::Gifts, .details = PWUtils::StringUtil::join_int(giftIds, ","), .free_change = amount};
    auto request = [=, this](const OnCoinCounts& accepted, const ServerService::Failed& failed) {
        api()->requestEarnFreeCoin(amount, type, withPaidCount(_counts.paid, accepted), failed);
    };
    startDeal(deal, request, done);
}

// Called when the player sells a room item: asks the server to add the coins. After that, completeSale() takes the item
// away.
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

// Asks the server for the counts of coins, which show whether pending deals were carried out. If the game knows that
// already, calls `done` at once.
void CoinService::checkPendingDeals(Answered done) {
    if (canSendDeal()) {  // false while the outcome of a deal is unknown
        done(Outcome::Done);
        return;
    }
    auto onCounts = [=, this](auto&) {
        notifyCountsChanged();
        done(Outcome::Done);
    };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// Called at the start and after a return to the app. Finds out which pending deals were carried out, and then sends the
// stored receipts of packs of coins to the server again.
void CoinService::finishPendingDeals(Answered done) {
    // The server refuses requests without the player's id and token, which a new player has not got yet. If there are
    // receipts already, as from an earlier phone, they are sent at the next start.
    const bool hasCredentials = !allRows<PlayerPurchaseEntity>().empty();
    const bool isAllFinished = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    if (!hasCredentials || isAllFinished) {
        notify(done, Outcome::Done);
        return;
    }
    auto sendReceipts = [done] { api()->retryValidatingReceipt(done); };
    const bool mustCheckDeals = !canSendDeal();
    if (mustCheckDeals)  // the request for the counts also brings a new token, which the receipts need
        requestCounts(StageId::Launch, [sendReceipts](auto&) { sendReceipts(); }, /*onFailure=*/done);
    else
        sendReceipts();
}

// ---- A deal ----

// Called when the player buys or sells something for coins, or receives coins. Sends this deal to the server. If the
// game does not know what became of an older deal, it finds that out first: the player may be trying the same deal
// again, and would otherwise pay twice.
void CoinService::startDeal(const Deal& deal, const Request& request, const Answered& done) {
    if (canSendDeal()) {
        sendDeal(deal, request, done);
        return;
    }
    auto onCounts = [=, this](const std::vector<Deal>& carriedOut) {
        onOlderDealsChecked(carriedOut, deal, request, done);
    };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// Whether two deals look the same to the player. A gacha's drawn items are not compared, as a second try draws other
// items.
static bool isSameDeal(const Deal& one, const Deal& other) {
    if (one.kind != other.kind || one.item_code != other.item_code || one.amount != other.amount) return false;
    const int price = one.paid_change + one.free_change;
    const int otherPrice = other.paid_change + other.free_change;
    const bool areSameGifts = one.kind != Deal::Gifts || one.details == other.details;
    return price == otherPrice && areSameGifts;
}

// Called when the new counts of coins have shown which earlier deals the server has carried out: `carriedOut`. If
// `deal` is a retry of one of them, the player has the goods now, and must not pay again. Otherwise, sends `deal` if
// the player still has enough coins.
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
    startDeal(deal, request, done);  // sends the deal, or waits again if another caller has just sent a request
}

// Sends a request about coins, unless the player has moved to another phone: then this phone must not spend the coins.
static void sendUnlessMoved(const auto& request, const OnCoinCounts& accepted, const ServerService::Failed& failed) {
    using Result = DataMigrationService::Result;
    auto* migration = DataMigrationService::getInstance();
    if (!migration->hasMigrationId()) {  // a move to another phone needs this id
        request(accepted, failed);
        return;
    }
    migration->confirmMigrationProgress([=](Result progress) {
        const bool isStillHere = progress == Result::NotMoved;
        // If the player has moved, or the server does not answer, the request is not sent. That counts as refused,
        // since the coins stay as they are.
        if (isStillHere)
            request(accepted, failed);
        else
            failed(/*isRefused=*/true);
    });
}

// Stores a record of the deal, and only then sends the request. If the answer gets lost, the record is all that the
// game knows of the deal.
void CoinService::sendDeal(Deal deal, const Request& request, const Answered& done) {
    const bool isStored = storeDealRecord(deal);
    if (!isStored) {
        reportFailure(done);
        return;
    }
    DataMigrationService::getInstance()->backup();  // so that a restored save has the record of the deal, too
    // If the player is moving to another device, the uploaded data lacks this deal, so it is uploaded again later.
    DataMigrationService::getInstance()->markUploadOutdated();
    _isRequestRunning = true;
    _areCountsCertain = false;  // until the answer comes, nobody knows how many coins the player has
    auto accepted = [=, this](int paid, int free) { onDealAccepted(deal, {paid, free}, done); };
    auto failed = [=, this](bool isRefused) { onDealFailed(deal, isRefused, done); };
    sendUnlessMoved(request, accepted, failed);
}

// Called when the server has carried out a deal: gives the player what the deal brings. `counts` are the new counts of
// coins.
void CoinService::onDealAccepted(const Deal& deal, const Counts& counts, const Answered& done) {
    setCounts(counts);
    const std::vector<Deal> completed = completeEachDeal({deal});
    if (completed.empty())
        reportFailure(done);  // the goods could not be saved; the game tries again at its next start
    else
        reportOutcome(done, Outcome::Done);
    endRequest(completed);  // also calls back those who have asked for the counts of coins
}

// Called when the server has refused a deal, or has not answered. Asks the server how many coins the player has. After
// a refusal, the game's own counts may be wrong. Without an answer, the new counts show whether the deal was carried
// out.
void CoinService::onDealFailed(const Deal& deal, bool isRefused, const Answered& done) {
    _isRequestRunning = false;
    if (isRefused)
        deleteDealRecord(deal);
    else
        requestCountsAgainLater();  // a slow server may carry out the deal only after the check below
    auto onCounts = [=, this](const std::vector<Deal>& carriedOut) { onFailedDealChecked(deal, carriedOut, done); };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// Called after a deal has failed. `carriedOut` are the pending deals that the server has carried out, judging by the
// new counts of coins. The failed deal is among them if only its answer was lost.
void CoinService::onFailedDealChecked(const Deal& deal, const std::vector<Deal>& carriedOut, const Answered& done) {
    const bool wasCarriedOut = std::ranges::count(carriedOut, deal.id, &Deal::id) > 0;
    if (wasCarriedOut) {
        reportOutcome(done, Outcome::Done);
    } else {
        notifyCountsChanged();  // reportFailure() only shows a message, and would leave the old counts on the screen
        reportFailure(done);
    }
}

// ---- New counts ----

// True while the game does not know whether the server has carried out the pending deals. The server's next counts of
// coins show it. Until then, neither a new deal nor the receipt of a pack may be sent.
bool CoinService::hasUncheckedDeals() const { return !_areDealsChecked && !allRows<Deal>().empty(); }

// Whether the next deal can be sent without asking for the counts first.
bool CoinService::canSendDeal() const {
    const bool areCountsKnown = _isCached && _areCountsCertain && areCountsExpected();
    return !_isRequestRunning && areCountsKnown && !hasUncheckedDeals();
}

void CoinService::requestCounts(StageId stage, OnCounts onCounts, Answered onFailure) {
    _waiting.push_back({std::move(onCounts), std::move(onFailure)});
    if (!_isRequestRunning) sendCountsRequest(stage);  // else this caller is called back with the others
}

void CoinService::sendCountsRequest(StageId stage) {
    _isRequestRunning = true;
    auto received = [this](int paid, int free) { onCountsReceived({paid, free}); };
    auto failed = [this](bool) { onCountsUnavailable(); };
    api()->getCoinAmountInfo(stage, received, failed);
}

// Called when the server has reported the counts of coins. Finds out which pending deals it has carried out. For this,
// compares the counts with a baseline: the counts that the server should have if it has carried out no pending deal.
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
    if (carriedOut) {  // these deals explain the new counts; the list is empty if nothing has changed
        setCountsAndCompleteDeals(counts, *carriedOut);
        return;
    }
    // Pending deals do not explain the new counts. Just after a deal, the server may lag behind, and still report the
    // counts from before the deal. But if the game's previous counts were unexpected, too, another phone has probably
    // bought a pack of coins.
    const bool areOutdated = mayServerLagBehind() && areCountsExpected();
    // Ignores outdated counts. Otherwise something else has changed the coins, such as a refund, and the new counts are
    // accepted.
    setCountsAndCompleteDeals(areOutdated ? baseline : counts, /*carriedOut=*/{});
}

// Stores the counts, gives the player what the deals in `carriedOut` bring, and calls back all who wait for the counts.
void CoinService::setCountsAndCompleteDeals(const Counts& counts, const std::vector<Deal>& carriedOut) {
    setCounts(counts);
    const std::vector<Deal> completed = completeEachDeal(carriedOut);
    deleteExpiredDeals();
    // The next counts will be compared with these: a difference may show that the server has carried out a pending
    // deal.
    setBaseline(counts);
    if (_waiting.empty()) notifyCountsChanged();  // the callers in _waiting announce the new counts themselves
    endRequest(completed, /*areDealsChecked=*/true);
}

void CoinService::setCounts(const Counts& counts) {
    _counts = counts;
    _isCached = true;
    _areCountsCertain = true;
}

// Called when a request for the counts of coins has failed. Forgets the old counts if they may be wrong, and reports
// the failure to the callers who wait for the counts.
void CoinService::onCountsUnavailable() {
    _isRequestRunning = false;
    if (!_areCountsCertain) clearCoinCountCache();  // the next screen, or the next return to the app, asks again
    const bool isPlayerWaiting = !_waiting.empty();
    if (isPlayerWaiting) reportFailureToAll(/*done=*/{});  // a request in the background needs no message
}

// Called when a deal has got no answer, or the counts could not be fetched. Asks for the counts in a minute, when a
// slow server may have carried out the deal, or may be reachable again.
void CoinService::requestCountsAgainLater() {
    constexpr float minute = 60;
    scheduleOnce(this, "look_again", minute, [this] {
        const bool isNeeded = !isCoinCountCached() || !allRows<Deal>().empty();
        if (isNeeded && !_isRequestRunning) sendCountsRequest(StageId::Shop);
    });
}

// ---- Packs from the store ----

// Lets the player buy a pack of coins in the platform's store.
void CoinService::earnPCoin(const VirtualCoinEntity& pack, Answered done) {
    api()->execPurchasing(pack, [=, this](Outcome outcome) {
        notify(done, outcome);
        // After an earlier failure, the counts may still be unknown. They are fetched, as the player wants to see the
        // new coins.
        const bool isBought = outcome == Outcome::Done;
        if (isBought && !isCoinCountCached() && !_isRequestRunning) sendCountsRequest(StageId::Shop);
    });
}

// Called when the store has sold a pack of coins. Sends the pack's receipt to the server, which adds the coins. If
// there are pending deals, first asks the server for the counts of coins: they show which deals were carried out, as
// long as the pack has not changed them.
void CoinService::redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done) {
    const bool canSendNow = !_isRequestRunning && !hasUncheckedDeals();
    if (canSendNow) {
        sendReceipt(receipt, pack, done);
        return;
    }
    // Calls redeem() again when the counts are known, to repeat the check above: another caller that has waited for the
    // counts may have sent a request by then.
    auto onCounts = [=, this](auto&) { redeem(receipt, pack, done); };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// Sends the receipt of a pack of coins to the server, which adds the coins. The server accepts a receipt only once.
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

// Called when the server has added the coins of a pack, and addPackToCounts() has updated the game's own counts.
void CoinService::onPackCoinsAdded(const Answered& done) {
    // If the counts are uncertain, forgets when the last deal was: onCountsReceived() then accepts the server's next
    // counts even if they differ from the expected ones.
    _lastDealAt = _areCountsCertain ? getNow() : never;
    reportOutcome(done, Outcome::Done);
    const bool areCountsNeeded = !_areCountsCertain && !_waiting.empty();
    if (areCountsNeeded)
        sendCountsRequest(StageId::Shop);  // the waiting callers are called back when the counts have come
    else
        endRequest(/*completed=*/{});
}

// Called when the server has added the coins of a pack. `newPaidCount` is the new count of paid coins, if the server
// has told it.
void CoinService::addPackToCounts(int packCoins, std::optional<int> newPaidCount) {
    // If the server reports the count that the game already had, that count included the coins of this pack: an earlier
    // request has succeeded, but its answer was lost, or another phone has sent the receipt.
    const bool wereCoinsIncluded = newPaidCount == _counts.paid;
    if (!wereCoinsIncluded) expectCoinChange(packCoins, /*freeCoins=*/0);
    if (newPaidCount) _counts.paid = *newPaidCount;
}

// ---- The end of a request ----

// Called when a request about coins has ended, and the counts are known. Calls back all who wait for them. `completed`
// are the deals whose goods the player has just got. `areDealsChecked`: it is known which pending deals the server has
// carried out, so the callers can send new deals at once.
void CoinService::endRequest(const std::vector<Deal>& completed, bool areDealsChecked) {
    _isRequestRunning = false;
    if (!completed.empty()) {
        _lastDealAt = getNow();
        // If the player is moving to another device, uploads the data again, as the last upload lacks the new goods.
        DataMigrationService::getInstance()->reuploadIfOutdated();
    }
    const std::vector<Waiting> callers = std::exchange(_waiting, {});  // emptied first: a callback may add a caller
    // If it is known which pending deals were carried out, the callbacks can send new deals without asking for the
    // counts again.
    _areDealsChecked = areDealsChecked;
    for (const Waiting& caller : callers) caller.onCounts(completed);
    _areDealsChecked = false;
}

void CoinService::reportOutcome(const Answered& done, Outcome outcome) {
    post(whileAlive(this, [done, outcome] {
        notify(done, outcome);
        dispatchEvent(GameEvent::updateCoinCount);
    }));
    notifyBalanceChanged();  // as the counts of coins or goods may have changed
}

// Called when a deal or a request for the counts has failed. Shows the player an error message, unless the screen shows
// one of its own. Then calls `done`.
void CoinService::reportFailure(const Answered& done) {
    // The screen itself shows a message if the game can no longer save, or if the player has moved to another phone.
    const bool hasMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    const bool isPlayerTold = db::hasSavingStopped() || hasMoved;
    if (isPlayerTold)
        ServerService::enableInput();  // tells the screen, which shows an alert if the player has moved
    else
        ServerService::onFailedRequest();  // shows a message
    post([done] { notify(done, Outcome::Failed); });
}

// Called when the counts are not known, as a request has failed. Tells the player, all who wait for the counts, and
// `done`. A minute later, asks for the counts again.
void CoinService::reportFailureToAll(const Answered& done) {
    requestCountsAgainLater();
    const std::vector<Waiting> callers = std::exchange(_waiting, {});
    reportFailure([callers, done](Outcome outcome) {
        for (const Waiting& caller : callers) notify(caller.onFailure, outcome);
        notify(done, outcome);
    });
}
