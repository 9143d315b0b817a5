#pragma once
#include "DataModel/Shop/PlayerCoinDealEntity.h"
#include "Service/Server/CoinAnswers.h"
#include "Service/Server/ServerItem.h"
#include "engine/base/Ref.h"
#include <algorithm>
#include <optional>
#include <string>

struct PlayerPurchaseReceiptEntity;
struct VirtualCoinEntity;

enum class CoinType { Paid = 0, Free = 1 };

// What the player is about to buy with coins. Making a CoinPurchase changes nothing yet. For a gacha, the items are
// already drawn, but the player does not own them.
struct CoinPurchase {
    int itemCode = -1;  // the server's number for what is bought
    int amount = 1;
    ServerItems yields = {};             // only for a gacha: the drawn items, which the server records
    std::string draw = {};               // only for a gacha: the draw as a text, by GachaDraw::serialize()
    CoinType coinType = CoinType::Paid;  // known after the payment; Free: no paid coin was needed

    // Called when the server has taken the coins, which may be after a restart.
    void grant() const;  // gives the player what was bought
};

// How many paid and free coins a price takes, and how many coins the player lacks for it. Free coins are used first.
struct CoinShares {
    int paid, free, lacking;
    bool operator==(const CoinShares&) const = default;
};

// The player's two kinds of coins: paid ones come from the store, free ones from the game. The server keeps the counts;
// this class caches them until the next change of scene. A count below 0 is a debt, from a refund of coins that were
// already spent. The game shows it as 0, and the next coins of that kind pay it off.
//
// A deal is a change of the counts that the game asks the server for: a purchase, a sale, or gifts of coins. sendDeal()
// stores a record of the deal before it sends the request. One request runs at a time, and ends in one of three ways:
//
//     The server accepts the deal.     onDealAccepted() gives the player the goods, and deletes the record.
//     The server refuses the deal.     onDealFailed() deletes the record.
//     No answer comes.                 The deal stays pending: the game does not know whether the player has paid.
//
// The server's next counts show what became of pending deals: see onCountsReceived(). A deal that is still pending
// after a day was not carried out, and its record is deleted.
//
// Packs of coins from the store change the counts, too:
//
//     The server adds the coins.       addPackToCounts() adds them to the counts that the game expects.
//     No answer comes.                 If the next counts are higher by the pack's coins, the server has added them.
//     Another phone buys a pack.       The counts are not those that the game expects. So the game asks for them again
//                                      before the next deal. The answer names the pack: see expectCoinChange().
//
// After each deal and each new count, two events are sent: GameEvent::updateCoinCount updates what the screens offer
// for coins, and GameEvent::ownedChanged updates the displayed amounts of coins and goods. `done` is the callback of
// the popup that started the deal. `done` is called exactly once, just before updateCoinCount, and has to be guarded by
// whileAlive().
class CoinService : public engine::Ref {
public:
    struct Counts {  // how many paid and free coins the player has
        int paid = 0, free = 0;
        bool operator==(const Counts&) const = default;
    };

    int getPCoinCount() const { return _isCached ? std::max(_counts.paid, 0) : unknown; }  // paid coins; -1: not known
    int getGCoinCount() const { return _isCached ? std::max(_counts.free, 0) : unknown; }  // free coins; -1: not known
    int getPCoinDebt() const { return _isCached ? std::max(-_counts.paid, 0) : 0; }  // paid coins owed after a refund
    bool isCoinCountCached() const { return _isCached; }                             // whether the counts are known
    void clearCoinCountCache() { _isCached = false; }  // makes the next screen ask the server for the counts
    void getCoinAmountFromServer(StageId stage, Answered done);

    // Splits a price into paid and free coins; with `isPaidOnly`, into paid coins only. Call this only when the counts
    // are known.
    CoinShares getShares(int price, bool isPaidOnly = false) const;
    // This is the only way to spend coins. The player gets the goods when the server has taken the coins.
    void useAddupCoins(int paid, int free, const CoinPurchase& purchase, Answered done);  // pays for a purchase
    // Asks the server to add the free coins of these gifts. The gifts count as received when the server has added the
    // coins.
    void earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds, Answered done);
    void sellForGCoin(int itemCode, int coins, Answered done);     // sells a room item for free coins
    void earnPCoin(const VirtualCoinEntity& pack, Answered done);  // buys a pack of paid coins in the store
    // Called when the store has sold a pack: sends the receipt, the store's proof of payment, to the server, which adds
    // the coins.
    void redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done);
    // Call this when the game knows why the server has changed the counts, for example because another phone has bought
    // a pack of coins. Otherwise the next counts would be mistaken for the effect of a pending deal, or for outdated
    // ones.
    void expectCoinChange(int paidCoins, int freeCoins);  // adds this change to the counts expected from the server

    // Finds out which purchases, sales and gifts the server has carried out, although its answer was lost.
    void checkPendingDeals(Answered done);
    // Called at the start, and after each return to the app. Finds out which pending deals the server has carried out,
    // and then sends the stored receipts of packs of coins to the server again.
    void finishPendingDeals(Answered done);

private:
    using Deal = PlayerCoinDealEntity;
    // Sends a deal's request to the server, which then calls either `accepted` or `failed`.
    using Request = std::function<void(OnCoinCounts accepted, std::function<void(bool isRefused)> failed)>;
    // Called when the server has reported the counts of coins. `carriedOut`: the pending deals that the server has
    // carried out, judging by these counts.
    using OnCounts = std::function<void(const std::vector<Deal>& carriedOut)>;
    struct Waiting {  // a caller that waits for the counts: one of the two functions is called
        OnCounts onCounts;
        Answered onFailure;  // called with Outcome::Failed, when the player has seen an error message
    };
    static constexpr int unknown = -1;        // stands for a count that the server has not told
    static constexpr std::int64_t never = 0;  // the value of _lastDealAt while there was no deal

    // ---- A deal: a purchase, a sale, or gifts of coins ----
    // Sends the deal as soon as it is known what became of older ones.
    void startDeal(const Deal& deal, const Request& request, const Answered& done);
    // Called when it is known which older deals were carried out. Sends the deal if it is still necessary and possible.
    void onOlderDealsChecked(const std::vector<Deal>& carriedOut, const Deal& deal, const Request& request,
                             const Answered& done);
    // Stores the deal as pending, then sends it.
    void sendDeal(Deal deal, const Request& request, const Answered& done);
    void onDealAccepted(const Deal& deal, const Counts& counts, const Answered& done);  // gives the player the goods
    // Called when the server has refused the deal, or has not answered.
    void onDealFailed(const Deal& deal, bool isRefused, const Answered& done);
    // Called when the new counts of coins have shown whether a failed deal was carried out after all.
    void onFailedDealChecked(const Deal& deal, const std::vector<Deal>& carriedOut, const Answered& done);

    // ---- New counts ----
    // Asks the server for the counts, unless a request about coins is running, which brings them, too. `stage` is for
    // the server's statistics.
    void requestCounts(StageId stage, OnCounts onCounts, Answered onFailure);
    void sendCountsRequest(StageId stage);        // asks the server how many coins the player has
    void onCountsReceived(const Counts& counts);  // finds out which pending deals the server has carried out
    // Stores the counts, and gives the player what these deals bring.
    void setCountsAndCompleteDeals(const Counts& counts, const std::vector<Deal>& carriedOut);
    void setCounts(const Counts& counts);  // stores the counts that the server has told
    void onCountsUnavailable();            // tells waiting callers that the request has failed
    void requestCountsAgainLater();        // asks for the counts in a minute, if that is still necessary
    bool areCountsExpected() const { return _counts == _expected; }
    bool hasUncheckedDeals() const;  // whether the outcome of a pending deal is still unknown
    bool canSendDeal() const;  // whether the counts of coins are certain, so that the next deal can be sent at once

    // ---- Pending deals (PendingDeals.cpp) ----
    bool storeDealRecord(Deal& deal) const;          // returns false if this has failed
    static bool deleteDealRecord(const Deal& deal);  // returns false if this has failed
    static void deleteExpiredDeals();                // deletes the records of deals that are older than a day
    // The baseline: the counts of coins with which the server's next counts are compared. A difference shows which
    // pending deals the server has carried out.
    Counts getBaseline() const;
    void setBaseline(const Counts& counts);
    bool mayServerLagBehind() const;  // whether the server may still report the counts from before the latest deal
    // Returns the pending deals that explain why the counts differ from the baseline; nullopt: nothing explains it.
    static std::optional<std::vector<Deal>> inferCarriedOutDeals(const Counts& baseline, const Counts& now);

    // ---- Deals that the server has carried out (CompletedDeals.cpp) ----
    // Gives the player what these deals bring. Returns the deals that were completed, without those that could not be
    // saved.
    static std::vector<Deal> completeEachDeal(const std::vector<Deal>& carriedOut);
    // Gives the player what the deal brings. Returns false if this could not be stored.
    static bool completeDeal(const Deal& deal);

    // ---- Packs from the store ----
    void sendReceipt(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, const Answered& done);
    void onPackCoinsAdded(const Answered& done);  // called when the server has added the coins of a pack
    // `newPaidCount`: the server's new count of paid coins; nullopt: the server has not told it.
    void addPackToCounts(int packCoins, std::optional<int> newPaidCount);

    // ---- The end of a request ----
    // Calls back all who wait for the counts. `areDealsChecked`: these show the outcome of all pending deals.
    void endRequest(const std::vector<Deal>& completed, bool areDealsChecked = false);
    void reportOutcome(const Answered& done, Outcome outcome);  // calls `done`, and shows the new counts everywhere
    void notifyCountsChanged() { reportOutcome(/*done=*/{}, Outcome::Done); }  // only shows the new counts
    void reportFailure(const Answered& done);       // shows the player an error message, and calls `done`
    void reportFailureToAll(const Answered& done);  // like reportFailure(), also for all who wait for the counts

    Counts _counts;                    // the last counts from the server; below 0: the player owes coins
    Counts _expected;                  // the counts that the server should have, by all that the game knows
    bool _isCached = false;            // whether the counts are known; if not, a screen first asks the server
    bool _areCountsCertain = false;    // false while a deal or receipt has no answer, as it may change the counts
    std::int64_t _lastDealAt = never;  // when a deal or a pack last changed the counts
    bool _areDealsChecked = false;     // true while endRequest() reports counts that show which deals were carried out
    bool _isRequestRunning = false;    // whether the server has yet to answer a request about coins
    std::vector<Waiting> _waiting;     // the callers who wait for the counts
};
