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

// What the player is about to buy. A gacha's items are already drawn, but do not belong to the player yet.
struct CoinPurchase {
    int itemCode = -1;  // the server's number for what is bought
    int amount = 1;
    ServerItems yields = {};             // a gacha's drawn items, for the server's records
    std::string draw = {};               // a gacha's draw, as text from GachaDraw::serialize()
    CoinType coinType = CoinType::Paid;  // known after the payment; Free: no paid coin was needed

    // Call this when the server has taken the coins, maybe after a restart of the game.
    void grant() const;
};

// How a price is paid: free coins first.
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
//                                      before the next deal. With them, the server lists the packs that were bought on
//                                      other phones, and expectCoinChange() is called for each.
//
// After each deal and each new count, GameEvent::updateCoinCount updates what the screens offer for coins, and
// GameEvent::ownedChanged the displayed amounts. Functions with a parameter `done` call it exactly once, just before
// these events. Guard it by whileAlive(), as the caller may be gone by then.
class CoinService : public engine::Ref {
public:
    struct Counts {
        int paid = 0, free = 0;
        bool operator==(const Counts&) const = default;
    };

    int getPCoinCount() const { return _isCached ? std::max(_counts.paid, 0) : unknown; }
    int getGCoinCount() const { return _isCached ? std::max(_counts.free, 0) : unknown; }
    int getPCoinDebt() const { return _isCached ? std::max(-_counts.paid, 0) : 0; }
    bool isCoinCountCached() const { return _isCached; }
    void clearCoinCountCache() { _isCached = false; }  // the next screen asks the server again
    // `stage` is for the server's statistics.
    void getCoinAmountFromServer(StageId stage, Answered done);

    // Call this only when the counts are known.
    CoinShares getShares(int price, bool isPaidOnly = false) const;
    // The only way to spend coins.
    void useAddupCoins(int paid, int free, const CoinPurchase& purchase, Answered done);
    // The gifts count as received when the server has added their coins. `type`: the reasons for them.
    void earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds, Answered done);
    void sellForGCoin(int itemCode, int coins, Answered done);     // only for room items
    void earnPCoin(const VirtualCoinEntity& pack, Answered done);  // buys the pack in the store
    // Sends the receipt of a sold pack to the server, which adds the coins.
    void redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done);
    // Call this when the game knows why the counts have changed, such as a purchase on another phone. Else the next
    // counts would be taken for the effect of a pending deal, or for outdated ones.
    void expectCoinChange(int paidCoins, int freeCoins);

    // Finds out which deals the server has carried out, although its answer was lost.
    void checkPendingDeals(Answered done);
    // Call this at the game's start, and after each return to the app. It also sends stored receipts again.
    void finishPendingDeals(Answered done);

private:
    using Deal = PlayerCoinDealEntity;
    // Sends a deal to the server. One of the two callbacks is called later.
    using Request = std::function<void(OnCoinCounts accepted, std::function<void(bool isRefused)> failed)>;
    // `carriedOut`: the pending deals that the server has carried out, judging by its new counts.
    using OnCounts = std::function<void(const std::vector<Deal>& carriedOut)>;
    struct Waiting {  // one of the two functions is called
        OnCounts onCounts;
        Answered onFailure;  // the player has already been told of the failure
    };
    static constexpr int unknown = -1;
    static constexpr std::int64_t never = 0;

    // ---- A deal ----
    void startDeal(const Deal& deal, const Request& request, const Answered& done);
    void onOlderDealsChecked(const std::vector<Deal>& carriedOut, const Deal& deal, const Request& request,
                             const Answered& done);
    void sendDeal(Deal deal, const Request& request, const Answered& done);
    void onDealAccepted(const Deal& deal, const Counts& counts, const Answered& done);
    void onDealFailed(const Deal& deal, bool isRefused, const Answered& done);
    void onFailedDealChecked(const Deal& deal, const std::vector<Deal>& carriedOut, const Answered& done);

    // ---- New counts ----
    void requestCounts(StageId stage, OnCounts onCounts, Answered onFailure);
    void sendCountsRequest(StageId stage);
    void onCountsReceived(const Counts& counts);
    void setCountsAndCompleteDeals(const Counts& counts, const std::vector<Deal>& carriedOut);
    void setCounts(const Counts& counts);
    void onCountsUnavailable();
    void requestCountsAgainLater();
    bool areCountsExpected() const { return _counts == _expected; }
    bool hasUncheckedDeals() const;
    bool canSendDeal() const;

    // ---- Pending deals (PendingDeals.cpp) ----
    bool storeDealRecord(Deal& deal) const;
    static bool deleteDealRecord(const Deal& deal);
    static void deleteExpiredDeals();
    // What the counts should be if the server has carried out no pending deal.
    Counts getBaseline() const;
    void setBaseline(const Counts& counts);
    bool mayServerLagBehind() const;
    static std::optional<std::vector<Deal>> inferCarriedOutDeals(const Counts& baseline, const Counts& now);

    // ---- Deals that the server has carried out (CompletedDeals.cpp) ----
    // Returns the deals that could be saved.
    static std::vector<Deal> completeEachDeal(const std::vector<Deal>& carriedOut);
    static bool completeDeal(const Deal& deal);

    // ---- Packs from the store ----
    void sendReceipt(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, const Answered& done);
    void onPackCoinsAdded(const Answered& done);
    // `newPaidCount`: nullopt if the server has not told it.
    void addPackToCounts(int packCoins, std::optional<int> newPaidCount);

    // ---- The end of a request ----
    void endRequest(const std::vector<Deal>& completed, bool areDealsChecked = false);
    void reportOutcome(const Answered& done, Outcome outcome);
    void notifyCountsChanged() { reportOutcome(/*done=*/{}, Outcome::Done); }
    void reportFailure(const Answered& done);
    void reportFailureToAll(const Answered& done);

    Counts _counts;    // the last ones from the server
    Counts _expected;  // what the server should have, by all that the game knows
    bool _isCached = false;
    bool _areCountsCertain = false;    // false while a deal or receipt has no answer
    std::int64_t _lastDealAt = never;  // when the player last spent, earned or bought coins
    // True while endRequest() tells the callers what became of pending deals: they can then send new deals at once.
    bool _areDealsChecked = false;
    bool _isRequestRunning = false;
    std::vector<Waiting> _waiting;
};
