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
// Every deal happens once or not at all. A record of it is stored before the request is sent, and deleted in the
// transaction that grants the goods. If the answer is lost, the next counts show whether the server has carried the
// deal out. Unchanged counts only prove that it has not done so yet. So the record is compared with all new counts for
// a day, unless the server refuses the deal. Backups contain the record, too.
//
// Packs of coins change the counts as well, and another phone may redeem one at any time. So this also tracks the
// counts that it expects. If the server has reported others, it asks again before a deal: that answer names the pack.
//
// Screens learn of the goods by GameEvent::updateCoinCount, which follows each end of a deal and each new count. `done`
// is for the popup that started the deal: it is called exactly once, just before the event, and has to be guarded by
// whileAlive().
class CoinService : public engine::Ref {
public:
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
    using Request = std::function<void(CoinCounts answered, std::function<void(bool isRefused)> failed)>;
    // Hears which deals turned out to have been carried out when the counts became sure.
    using Settled = std::function<void(const std::vector<Deal>& finished)>;
    struct Waiting {
        Answered done;  // hears of a failure
        Settled settled;
    };
    // The request that is under way. There is one at a time, so that no change makes an answer's counts doubtful.
    enum class Step { None, Counting, Changing };
    static constexpr int unknown = -1;

    void setCounts(int paid, int free);
    bool areCountsExpected() const { return _expected == std::pair(_paid, _free); }
    bool areCountsSure() const;
    void tell(const Answered& done = {}, Outcome outcome = Outcome::Done);
    void refuse(const Answered& done = {});

    void settle(StageId stage, Answered done, Settled settled);
    void count(StageId stage);
    void end(const std::vector<Deal>& finished);
    void fail();

    void begin(const Deal& deal, const Request& request, const Answered& done);
    void send(Deal deal, const Request& request, const Answered& done);
    void lookAgainLater();

    int _paid = 0, _free = 0;       // the server's last counts; below 0: owed
    std::pair<int, int> _expected;  // the last counts plus the changes known since
    bool _isCached = false;
    bool _isSure = false;        // false once a change was sent, until the server has told the counts again
    std::int64_t _lastDeal = 0;  // when a deal last changed the counts; 0 if they are not known since
    bool _isFresh = false;       // while the callbacks for new counts run
    Step _step = Step::None;
    std::vector<Waiting> _waiting;  // for the end of that step
};
