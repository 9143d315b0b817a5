#pragma once
#include "DataModel/Shop/PlayerCoinDealEntity.h"
#include "Service/Server/CoinAnswers.h"
#include "Service/Server/ServerItem.h"
#include "engine/base/Ref.h"
#include <algorithm>
#include <string>

struct PlayerPurchaseReceiptEntity;
struct VirtualCoinEntity;

enum class CoinType { Paid = 0, Free = 1 };

// A purchase with coins, prepared without changing anything: a draw's items are drawn, but not yet granted.
struct CoinPurchase {
    int itemCode = -1;
    int amount = 1;
    ServerItems yields = {};
    std::string draw = {};               // of a gacha: GachaDraw::serialize()
    CoinType coinType = CoinType::Paid;  // set when it is paid; Free: no paid coin was needed

    // Gives the goods, moves the counters and writes the history, once the server has taken the coins. That may be
    // after a restart.
    void grant() const;
};

// How a price is paid, free coins first, and how many coins the player lacks for it.
struct CoinShares {
    int paid, free, lacking;
    bool operator==(const CoinShares&) const = default;
};

// The player's two kinds of coins: paid ones come from the store, free ones from the game. The server keeps the counts;
// this caches the last ones until the next change of scene. A count below 0 is a debt, from a refund of coins that were
// already spent. The game shows it as 0, and the next coins of that kind pay it off.
//
// A deal is a change of the counts that the game asks for: a purchase, a sale, or gifts of coins. Each happens once or
// not at all, and one request runs at a time. A record of the deal is stored before the request is sent:
//
//     The server accepts the deal.    Its goods are granted, and its record is deleted.
//     The server refuses it.          Its record is deleted.
//     No answer comes.                The deal stays open: the next counts show whether it was carried out.
//
// New counts are compared with the last ones, for each open deal during a day:
//
//     Nothing has changed.            No open deal was carried out so far. A slow server may still do it.
//     Open deals explain the change.  They were carried out: their goods are granted.
//     Nothing explains the change,    The counts come from a server that lags behind, and are ignored.
//       within a minute after a deal
//     Nothing explains it, later.     Something else has changed the coins, such as a refund. The deals stay open.
//
// Packs of coins from the store change the counts, too, and another phone may redeem one at any time. So this also
// keeps the counts that it expects. If the server has reported others, it asks again before a deal: that answer names
// the pack.
//
// Each end of a deal and each new count sends GameEvent::updateCoinCount, for what is offered for coins, and
// GameEvent::ownedChanged, for what shows the coins or the goods. `done` is for the popup that started the deal: it is
// called exactly once, just before updateCoinCount, and has to be guarded by whileAlive().
class CoinService : public engine::Ref {
public:
    using Counts = std::pair<int, int>;  // of paid and free coins

    int getPCoinCount() const { return _isCached ? std::max(_paid, 0) : unknown; }
    int getGCoinCount() const { return _isCached ? std::max(_free, 0) : unknown; }
    int getPCoinDebt() const { return _isCached ? std::max(-_paid, 0) : 0; }
    bool isCoinCountCached() const { return _isCached; }
    void clearCoinCountCache() { _isCached = false; }
    void getCoinAmountFromServer(StageId stage, Answered done);

    CoinShares getShares(int price, bool isPaidOnly = false) const;  // needs the counts to be known
    // The only way to spend coins. It also reports the purchase to analytics.
    void useAddupCoins(int paid, int free, const CoinPurchase& purchase, Answered done);
    // These earn free coins. Only with the server's confirmation do the gifts count as received, or the item as sold.
    void earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds, Answered done);
    void sellForGCoin(int itemCode, int coins, Answered done);
    void earnPCoin(const VirtualCoinEntity& pack, Answered done);
    // Has the server accept the receipt of a pack that the store has sold.
    void redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done);
    // Adds a change of the server's counts that is not due to an open deal.
    void addExpectedChange(int paid, int free);

    // Brings the counts up to date, which also settles open deals.
    void settleDeals(Answered done);
    // At the start: settles the deals that the last run left open, and sends its receipts again.
    void finishOpenDeals(Answered done);

private:
    using Deal = PlayerCoinDealEntity;
    // Sends a deal's request to the server, which calls one of the two.
    using Request = std::function<void(CoinCounts accepted, std::function<void(bool isRefused)> failed)>;
    // Called when the counts are known for certain, with the open deals that turned out to have been carried out.
    using Counted = std::function<void(const std::vector<Deal>& carriedOut)>;
    struct Waiting {
        Counted counted;
        Answered done;  // called instead when the counts cannot be fetched
    };
    enum class Step { None, Counting, Changing };  // the request that is under way
    static constexpr int unknown = -1;

    // ---- A deal ----
    void startDeal(const Deal& deal, const Request& request, const Answered& done);
    void sendDeal(Deal deal, const Request& request, const Answered& done);
    void onAccepted(const Deal& deal, const Counts& counts, const Answered& done);
    void onNotAccepted(const Deal& deal, bool isRefused, const Answered& done);

    // ---- New counts ----
    bool areCountsExpected() const { return _expected == Counts(_paid, _free); }
    bool areCountsSure() const;
    void waitForCounts(StageId stage, Counted counted, Answered done);
    void requestCounts(StageId stage);
    void onCounted(Counts counts);
    void onNotCounted();
    void countAgainLater();
    void setCounts(const Counts& counts);

    // ---- The end of a request ----
    void endStep(const std::vector<Deal>& carriedOut);
    void answer(const Answered& done, Outcome outcome);  // then tells all screens of the counts
    void tellScreens() { answer({}, Outcome::Done); }
    void answerFailure(const Answered& done);  // after telling the player

    int _paid = 0, _free = 0;  // the server's last counts; below 0: a debt
    Counts _expected;          // the last counts plus the changes known since
    bool _isCached = false;
    bool _isSure = false;                // false once a change was sent, until the server has told the counts again
    std::int64_t _lastDealAt = 0;        // when a deal last changed the counts; 0 if they are not known since
    bool _areCountsJustFetched = false;  // while those who waited for the counts are called
    Step _step = Step::None;
    std::vector<Waiting> _waiting;  // for the end of that step
};
