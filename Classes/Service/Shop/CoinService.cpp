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

// Called before the player tries a deal again: the server may have carried out the first attempt, though its answer was
// lost. Then the player gets the goods now. `done` gets Outcome::Done when no deal is in doubt any more, also if none
// was.
void CoinService::checkPendingDeals(Answered done) {
    if (canSendDeal()) {  // no deal is in doubt
        done(Outcome::Done);
        return;
    }
    // The server is asked how many coins the player has. Its answer first goes to onCountsReceived(), which sees by it
    // what the server has carried out, and gives the player the goods.
    auto onCounts = [=, this](auto&) {
        notifyCountsChanged();
        done(Outcome::Done);
    };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);
}

// Called at the start and after a return to the game, which may have been killed during a purchase. Finds out which
// deals in coins the server has carried out, and then sends it the receipts of packs of coins for which the player has
// paid in the store.
void CoinService::finishPendingDeals(Answered done) {
    // The server only accepts requests of players to whom it has given an id. A new player gets it later in this start,
    // so everything else waits for the next one.
    const bool hasCredentials = !allRows<PlayerPurchaseEntity>().empty();
    const bool isAllFinished = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    if (!hasCredentials || isAllFinished) {
        notify(done, Outcome::Done);
        return;
    }
    auto sendReceipts = [done] { api()->retryValidatingReceipt(done); };
    const bool mustCheckDeals = !canSendDeal();  // true while a deal is in doubt, as its answer was lost
    // Only the player's number of coins shows whether the deal was carried out. So the server is asked for it before
    // the receipts, which change it. Its answer also has a new token, which the receipts need.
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

// The player wants to buy something, for example, but the answers to older deals were lost. Now the game knows which of
// them the server has carried out: `carriedOut`. It sends the new one, unless the player has got the same by an older
// one, or has no coins left for it.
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
        notifyCountsChanged();  // the screens show what the older deals have cost; above, reportOutcome() does this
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

// Asks the server to carry out a deal, for example to take the coins for a purchase. The save gets a record of it
// first: if the answer is lost, the game can still find out later whether the player has paid.
void CoinService::sendDeal(Deal deal, const Request& request, const Answered& done) {
    const bool isStored = storeDealRecord(deal);
    if (!isStored) {
        reportFailure(done);
        return;
    }
    DataMigrationService::getInstance()->backup();  // if the save gets damaged, its copy has the record, too
    // A player who is about to move to another phone has uploaded the save for it, which now lacks this deal.
    // endRequest() uploads it again.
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
    // Other deals may have waited for this one, and now go on. By `completed`, they see if the player has just got the
    // same, and must not pay again.
    endRequest(completed);
}

// The server has refused a deal, such as a purchase, or has not answered. Without an answer, it may still have carried
// out the deal, which the player's number of coins then shows. So the server is asked for this number before `done`
// learns how the deal has ended.
void CoinService::onDealFailed(const Deal& deal, bool isRefused, const Answered& done) {
    _isRequestRunning = false;
    if (isRefused)
        deleteDealRecord(deal);  // certainly not carried out
    else
        requestCountsAgainLater();  // in a minute, as a slow server may carry out the deal only after the check below
    // Also after a refusal, which may mean that the game's own number of coins is wrong.
    auto onCounts = [=, this](const std::vector<Deal>& carriedOut) { onFailedDealChecked(deal, carriedOut, done); };
    requestCounts(StageId::Shop, onCounts, /*onFailure=*/done);  // without counts, `done` gets Outcome::Failed
}

// A deal, such as a purchase, has seemed to fail. Since then, the player's number of coins has shown which deals the
// server has carried out after all: `carriedOut`. If this one is among them, only its answer was lost, and the player
// has got the goods.
void CoinService::onFailedDealChecked(const Deal& deal, const std::vector<Deal>& carriedOut, const Answered& done) {
    const bool wasCarriedOut = std::ranges::count(carriedOut, deal.id, &Deal::id) > 0;
    if (wasCarriedOut) {
        reportOutcome(done, Outcome::Done);  // also lets the screens show the new counts
    } else {
        notifyCountsChanged();  // lets the screens show the new counts; reportFailure() only shows a message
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
//     It differs by something else.       None. Just after a deal, the server may still tell an old number, which is
//                                         ignored. Later, something else has changed it, such as a refund.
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
    // If the last counts were unexpected, too, the new ones are right even just after a deal: another phone has
    // probably bought a pack of coins.
    const bool areOutdated = mayServerLagBehind() && areCountsExpected();
    setCountsAndCompleteDeals(areOutdated ? baseline : counts, /*carriedOut=*/{});
}

// The server has told how many coins the player has. By this number, it has carried out the deals in `carriedOut`,
// though its answers were lost: the player now gets the goods.
void CoinService::setCountsAndCompleteDeals(const Counts& counts, const std::vector<Deal>& carriedOut) {
    setCounts(counts);
    const std::vector<Deal> completed = completeEachDeal(carriedOut);
    deleteExpiredDeals();
    // The server's next counts are compared with this baseline: a difference may show that it has carried out another
    // deal. Set last, as each completed deal changes the baseline, too.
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

// The player has paid for a pack of coins, which the server adds when it gets the receipt. But if a purchase in the
// game got no answer, only the player's number of coins shows whether it was carried out. As the pack changes this
// number, the game finds that out first.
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
    const bool wereCountsCertain = _areCountsCertain;  // false if the answer to an earlier deal was lost
    _areCountsCertain = false;  // until the answer comes, nobody knows whether the server has added the coins
    _isRequestRunning = true;
    auto accepted = [=, this](std::optional<int> newPaidCount) {
        addPackToCounts(pack.getCoins(), newPaidCount);
        // The answer has no count of free coins. If that was uncertain before, it still is.
        _areCountsCertain = wereCountsCertain && newPaidCount;
        onPackCoinsAdded(done);  // also ends the request
    };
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
    // For a minute after _lastDealAt, the game ignores unexpected counts from the server, as they may be outdated. But
    // if an answer was lost, the game's own counts are uncertain: `never` makes it accept the server's at once.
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
    // While an older deal is pending, canSendDeal() allows no new one before the server has told the counts again. The
    // callers have just got them, so this flag lets them send their deals at once.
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

// A request about coins has failed. The player sees an error message or, if it applies, one of two more important
// alerts: the game can no longer save, or the player has moved to another phone.
void CoinService::reportFailure(const Answered& done) {
    const bool hasMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    const bool isPlayerTold = db::hasSavingStopped() || hasMoved;
    if (isPlayerTold)
        // Despite its name, makes the screen show the alert about the move. The one about saving is there already.
        ServerService::enableInput();
    else
        ServerService::onFailedRequest();
    post([done] { notify(done, Outcome::Failed); });
}

// A request has failed, and the number of coins is still unknown. So whatever has waited for this number, such as a
// purchase, fails, too. `done`: who has sent the request; none if it was only for the number itself.
void CoinService::reportFailureToAll(const Answered& done) {
    requestCountsAgainLater();
    const std::vector<Waiting> callers = std::exchange(_waiting, {});
    reportFailure([callers, done](Outcome outcome) {  // shows the player a single message for all
        for (const Waiting& caller : callers) notify(caller.onFailure, outcome);
        notify(done, outcome);
    });
}
