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
    const int lacking = paid > 0 ? std::max(paid - _counts.paid, 0) : 0;  // a debt adds to the coins that are lacking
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
    auto request = [=](const CoinCounts& accepted, const ServerService::Failed& failed) {
        api()->requestConsumeCoin(paid, free, purchase.itemCode, purchase.amount, purchase.yields, accepted, failed);
    };
    startDeal(deal, request, done);
}

// Called when the player receives gifts of coins from the gift box: asks the server to add the coins. `type` lists the
// reasons for the gifts, for the server.
void CoinService::earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds, Answered done) {
    const Deal deal{.kind = Deal::Gifts, .details = PWUtils::StringUtil::join_int(giftIds, ","), .free_change = amount};
    auto request = [=, this](const CoinCounts& accepted, const ServerService::Failed& failed) {
        auto earned = [accepted, paid = _counts.paid](int free) { accepted(paid, free); };  // `paid` stays the same
        api()->requestEarnFreeCoin(amount, type, earned, failed);
    };
    startDeal(deal, request, done);
}

// Called when the player sells a room item: asks the server to add the coins. After that, the player loses the item.
void CoinService::sellForGCoin(int itemCode, int coins, Answered done) {
    const Deal deal{.kind = Deal::Sale, .item_code = itemCode, .free_change = coins};
    auto request = [=, this](const CoinCounts& accepted, const ServerService::Failed& failed) {
        auto earned = [accepted, paid = _counts.paid](int free) { accepted(paid, free); };  // `paid` stays the same
        api()->requestConvert({{.code = itemCode, .count = 1, .coins = coins}}, earned, failed);
    };
    startDeal(deal, request, done);
}

void CoinService::getCoinAmountFromServer(StageId stage, Answered done) {
    auto counted = [this, done](auto&) { reportOutcome(done, Outcome::Done); };
    waitForCounts(stage, counted, /*notCounted=*/done);
}

// Finds out whether open deals were carried out, by asking the server for the counts of coins. If the game knows that
// already, `done` is called at once.
void CoinService::settleDeals(Answered done) {
    if (areDealsSettled()) {
        done(Outcome::Done);
        return;
    }
    auto counted = [=, this](auto&) {
        updateScreens();  // shows what the deals have brought
        done(Outcome::Done);
    };
    waitForCounts(StageId::Shop, counted, /*notCounted=*/done);
}

// Called at the start and after a return to the app. Finds out which open deals were carried out, and then sends the
// stored receipts of packs of coins to the server again.
void CoinService::finishOpenDeals(Answered done) {
    // The server refuses receipts without a token, which a new player has not got yet. If there are receipts already,
    // as from an earlier phone, they are sent at the next start.
    const bool isNewPlayer = allRows<PlayerPurchaseEntity>().empty();
    const bool isAllFinished = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    if (isNewPlayer || isAllFinished) {
        notify(done, Outcome::Done);
        return;
    }
    auto sendReceipts = [done] { api()->retryValidatingReceipt(done); };
    if (areDealsSettled())
        sendReceipts();
    else  // the server answers with the counts and a new token, which the receipts need
        waitForCounts(StageId::Launch, [sendReceipts](auto&) { sendReceipts(); }, /*notCounted=*/done);
}

// ---- A deal ----

// Called when the player buys or sells something for coins, or receives coins. Sends this deal to the server. If the
// game does not know what became of an older deal, it finds that out first: the player may be trying the same deal
// again, and would otherwise pay twice.
void CoinService::startDeal(const Deal& deal, const Request& request, const Answered& done) {
    if (areDealsSettled()) {
        sendDeal(deal, request, done);
        return;
    }
    auto counted = [=, this](const std::vector<Deal>& carriedOut) {
        onOlderDealsCounted(carriedOut, deal, request, done);
    };
    waitForCounts(StageId::Shop, counted, /*notCounted=*/done);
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

// Called before `deal` is sent. The counts have shown that the server has carried out the older deals in `carriedOut`.
void CoinService::onOlderDealsCounted(const std::vector<Deal>& carriedOut, const Deal& deal, const Request& request,
                                      const Answered& done) {
    if (carriedOut.empty()) {
        startDeal(deal, request, done);  // waits again if another caller has just sent a request
        return;
    }
    const bool wasCarriedOut = std::ranges::any_of(carriedOut, [&](auto& older) { return isSameDeal(older, deal); });
    if (wasCarriedOut) {
        reportOutcome(done, Outcome::Done);  // an earlier try has succeeded, so the player has the goods now
        return;
    }
    const bool hasEnoughCoins = getPCoinCount() + deal.paid_change >= 0 && getGCoinCount() + deal.free_change >= 0;
    if (!hasEnoughCoins) {
        reportOutcome(done, Outcome::Declined);  // the older deals have used up the coins
        return;
    }
    updateScreens();  // shows the player what the older deals have brought
    startDeal(deal, request, done);
}

// Sends a request about coins, unless the player has moved to another phone: then this phone must not spend the coins.
static void sendUnlessMoved(const auto& request, const CoinCounts& accepted, const ServerService::Failed& failed) {
    using Result = DataMigrationService::Result;
    auto* migration = DataMigrationService::getInstance();
    if (!migration->hasMigrationId()) {  // a move needs this id, so the player is still here
        request(accepted, failed);
        return;
    }
    migration->confirmMigrationProgress([=](Result progress) {
        const bool isStillHere = progress == Result::NotMoved;
        if (isStillHere)
            request(accepted, failed);
        else  // the player has moved, or the server does not answer. The request is not sent, so it has no effect
            failed(/*isRefused=*/true);
    });
}

// Stores a record of the deal, and only then sends the request. If the answer gets lost, the record is all that the
// game knows of the deal.
void CoinService::sendDeal(Deal deal, const Request& request, const Answered& done) {
    const bool isStored = storeRecord(deal);
    if (!isStored) {
        reportFailure(done);
        return;
    }
    DataMigrationService::getInstance()->backup();  // else a restored save would lack the record
    // If the player is moving to another device, the uploaded data lacks this deal, and is uploaded again after it.
    DataMigrationService::getInstance()->markUploadOutdated();
    _isRequestRunning = true;
    _areCountsCertain = false;  // until the answer comes, nobody knows how many coins the player has
    auto accepted = [=, this](int paid, int free) { onAccepted(deal, {paid, free}, done); };
    auto failed = [=, this](bool isRefused) { onNotAccepted(deal, isRefused, done); };
    sendUnlessMoved(request, accepted, failed);
}

// Called when the server has carried out a deal: gives the player what the deal brings. `counts` are the new counts of
// coins.
void CoinService::onAccepted(const Deal& deal, const Counts& counts, const Answered& done) {
    setCounts(counts);
    const std::vector<Deal> completed = completeDeals({deal});
    if (completed.empty())
        reportFailure(done);  // the goods could not be stored: the next start tries again
    else
        reportOutcome(done, Outcome::Done);
    endRequest(completed);
}

// Called when the server has refused a deal, or has not answered. Then asks for the counts of coins. After a refusal,
// the game may have had wrong ones. Without an answer, they show whether the deal was carried out.
void CoinService::onNotAccepted(const Deal& deal, bool isRefused, const Answered& done) {
    if (isRefused)
        deleteRecord(deal);
    else
        countAgainLater();  // asks once more, as a slow server may still carry out the deal
    _isRequestRunning = false;
    auto counted = [=, this](const std::vector<Deal>& carriedOut) { onDealCounted(deal, carriedOut, done); };
    waitForCounts(StageId::Shop, counted, /*notCounted=*/done);
}

// Called when the server has told the counts after a deal that it has not accepted. `carriedOut` contains this deal if
// only the answer was lost.
void CoinService::onDealCounted(const Deal& deal, const std::vector<Deal>& carriedOut, const Answered& done) {
    const bool wasCarriedOut = std::ranges::count(carriedOut, deal.id, &Deal::id) > 0;
    if (wasCarriedOut) {
        reportOutcome(done, Outcome::Done);
    } else {
        updateScreens();
        reportFailure(done);
    }
}

// ---- New counts ----

// Whether the next counts have to show what became of open deals. Any other change of the counts would hide that, so it
// has to wait.
bool CoinService::hasUncheckedDeals() const { return !_areDealsChecked && !allRows<Deal>().empty(); }

// Whether the next deal can be sent without asking for the counts first.
bool CoinService::areDealsSettled() const {
    const bool areCountsKnown = _isCached && _areCountsCertain && areCountsExpected();
    return !_isRequestRunning && areCountsKnown && !hasUncheckedDeals();
}

void CoinService::waitForCounts(StageId stage, Counted counted, Answered notCounted) {
    _waiting.push_back({std::move(counted), std::move(notCounted)});
    if (!_isRequestRunning) requestCounts(stage);  // else the end of that request calls back
}

void CoinService::requestCounts(StageId stage) {
    _isRequestRunning = true;
    auto counted = [this](int paid, int free) { onCounted({paid, free}); };
    auto failed = [this](bool) { onNotCounted(); };
    api()->getCoinAmountInfo(stage, counted, failed);
}

// Called when the server has told the counts of coins. The difference to the last counts shows which open deals the
// server has carried out.
void CoinService::onCounted(const Counts& counts) {
    const Counts last = getLastCounts();
    const std::optional<std::vector<Deal>> carriedOut = findCarriedOut(last, counts);
    // Just after a deal, a server that lags behind may tell the counts from before the deal. But if even the last
    // counts were unexpected, another phone has probably bought a pack of coins, and the new counts are right.
    const bool mayBeOutdated = isJustAfterDeal() && areCountsExpected();
    if (carriedOut)  // these deals explain the change; the list is empty if nothing has changed
        applyCounts(counts, *carriedOut);
    else if (mayBeOutdated)
        applyCounts(last, /*carriedOut=*/{});
    else  // something else has changed the coins, such as a refund
        applyCounts(counts, /*carriedOut=*/{});
}

// Stores the counts, gives the player what the deals in `carriedOut` bring, and calls back all who wait for the counts.
void CoinService::applyCounts(const Counts& counts, const std::vector<Deal>& carriedOut) {
    setCounts(counts);
    const std::vector<Deal> completed = completeDeals(carriedOut);
    updateOpenDeals(counts);  // the other deals stay open, and are compared with the next counts
    _expected = counts;
    if (_waiting.empty()) updateScreens();  // else the callers do that
    _areDealsChecked = true;                // lets the callers send new deals, although others are open
    endRequest(completed);                  // calls back the callers
    _areDealsChecked = false;
}

void CoinService::setCounts(const Counts& counts) {
    _counts = counts;
    _isCached = true;
    _areCountsCertain = true;
}

// Called when the server has not told the counts.
void CoinService::onNotCounted() {
    _isRequestRunning = false;
    if (!_areCountsCertain) clearCoinCountCache();  // the next screen, or the next return to the app, asks again
    const bool isPlayerWaiting = !_waiting.empty();
    if (isPlayerWaiting) reportFailureToAll(/*done=*/{});  // a request in the background needs no message
}

// Called when a deal has got no answer, or the counts could not be fetched. A minute later, a slow server may have
// carried out the deal, or may be reachable again.
void CoinService::countAgainLater() {
    constexpr float minute = 60;
    scheduleOnce(this, "look_again", minute, [this] {
        const bool isNeeded = !isCoinCountCached() || !allRows<Deal>().empty();
        if (isNeeded && !_isRequestRunning) requestCounts(StageId::Shop);
    });
}

// ---- Packs from the store ----

// Called when the player buys a pack of coins in the platform's store.
void CoinService::earnPCoin(const VirtualCoinEntity& pack, Answered done) {
    api()->execPurchasing(pack, [=, this](Outcome outcome) {
        notify(done, outcome);
        // After an earlier failure, the counts may still be unknown. They are fetched, as the player wants to see the
        // new coins.
        const bool isBought = outcome == Outcome::Done;
        if (isBought && !isCoinCountCached() && !_isRequestRunning) requestCounts(StageId::Shop);
    });
}

// Called when the store has sold a pack of coins. Sends its receipt to the server, which adds the coins. Before that,
// finds out what became of open deals: the new coins would hide it.
void CoinService::redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done) {
    const bool mustWait = _isRequestRunning || hasUncheckedDeals();
    if (!mustWait) {
        sendReceipt(receipt, pack, done);
        return;
    }
    // Another caller may also have waited, and send a request first. Then this function waits again.
    auto tryAgain = [=, this](auto&) { redeem(receipt, pack, done); };
    waitForCounts(StageId::Shop, tryAgain, /*notCounted=*/done);
}

// Sends the receipt of a pack of coins to the server, which adds the coins. The server accepts a receipt only once.
void CoinService::sendReceipt(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack,
                              const Answered& done) {
    const bool wereCertain = _areCountsCertain;
    _areCountsCertain = false;  // without an answer, nobody knows whether the server has added the coins
    _isRequestRunning = true;
    auto accepted = [=, this](std::optional<int> paid) {
        onPackAdded(pack.getCoins(), paid, wereCertain);
        reportOutcome(done, Outcome::Done);
        if (_areCountsCertain || _waiting.empty())
            endRequest(/*completed=*/{});
        else
            requestCounts(StageId::Shop);  // for the callers who wait
    };
    auto failed = [=, this](bool) {
        _isRequestRunning = false;
        clearCoinCountCache();  // the server may have added the coins
        reportFailureToAll(done);
    };
    api()->requestPurchaseCoin(receipt, pack, accepted, failed);
}

// Called when the server has added the coins of a pack. `paid` is the new count of paid coins, if the server has told
// it. `wereCertain` tells whether the counts were certain before the receipt was sent.
void CoinService::onPackAdded(int packCoins, std::optional<int> paid, bool wereCertain) {
    // The count stays the same if it has included these coins already: an earlier try has succeeded without an answer,
    // or another phone has sent the receipt.
    const bool wereCoinsCounted = paid == _counts.paid;
    if (!wereCoinsCounted) addExpectedChange(packCoins, /*free=*/0);
    if (paid) _counts.paid = *paid;
    if (paid && wereCertain) {
        _areCountsCertain = true;
        _lastDealAt = getNow();
    } else {
        _lastDealAt = never;  // so that onCounted() does not take the next counts for outdated ones
    }
}

// ---- The end of a request ----

// Called when a request about coins has ended, and the counts are known. Calls back all who wait for them. `completed`
// are the deals that the player has just got.
void CoinService::endRequest(const std::vector<Deal>& completed) {
    _isRequestRunning = false;
    if (!completed.empty()) {
        _lastDealAt = getNow();
        DataMigrationService::getInstance()->reuploadIfOutdated();  // if the player is moving to another device
    }
    const std::vector<Waiting> callers = std::exchange(_waiting, {});  // emptied first, as a caller may wait again
    for (const Waiting& caller : callers) caller.counted(completed);
}

void CoinService::reportOutcome(const Answered& done, Outcome outcome) {
    post(whileAlive(this, [done, outcome] {
        notify(done, outcome);
        dispatchEvent(GameEvent::updateCoinCount);
    }));
    notifyBalanceChanged();  // as the counts of coins or goods may have changed
}

// Called when a deal or a request for the counts has failed. Shows the player an error message, and then calls `done`.
void CoinService::reportFailure(const Answered& done) {
    const bool hasSavingStopped = !db::isSaving();
    const bool hasMoved = DataMigrationService::getInstance()->isMigraioneFinished();  // to another phone
    const bool isPlayerTold = hasSavingStopped || hasMoved;                            // by a message of the screen
    if (isPlayerTold)
        ServerService::enableInput();
    else
        ServerService::onFailedRequest();  // shows a message, and enables input
    post([done] { notify(done, Outcome::Failed); });
}

// Called when the counts are not known, as a request has failed. Tells the player, all who wait for the counts, and
// `done`. A minute later, asks for the counts again.
void CoinService::reportFailureToAll(const Answered& done) {
    countAgainLater();
    const std::vector<Waiting> callers = std::exchange(_waiting, {});
    reportFailure([callers, done](Outcome outcome) {
        for (const Waiting& caller : callers) notify(caller.notCounted, outcome);
        notify(done, outcome);
    });
}
