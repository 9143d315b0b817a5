#pragma once
#include "DataModel/Shop/PlayerCoinDealEntity.h"
#include "Service/Server/ServerService.h"

enum class CoinType { Paid = 0, Free = 1 };

// A purchase with coins, prepared without changing anything: a draw's items are drawn, but not yet granted.
struct CoinPurchase {
    int itemCode = -1;
    int amount = 1;
    ServerItems yields = {};
    std::vector<int> draw = {};  // a gacha draw, as GachaService encodes it

    // Gives the goods, moves the counters and writes the history, once the server has taken the coins. That may be
    // after a restart, when only the code, the amount and the draw are left.
    void grant() const;
};

// How a price is paid, free coins first, and how many coins the player lacks for it.
struct CoinShares {
    int paid, free, lacking;
    bool operator==(const CoinShares&) const = default;
};

// The player's two kinds of coins: paid ones come from the store, free ones from the game. The server keeps the counts;
// this holds the last ones it reported, and forgets them at every change of scene. A change calls its callback one
// frame after the server's confirmation and then dispatches GameEvent::updateCoinCount; when it fails, the callback is
// not called.
//
// Every deal happens once or not at all. It is recorded before the server is asked, and the record is deleted in the
// transaction that grants the goods. When an answer is lost, the counts show what became of the deal, since only this
// device changes them. There is one deal at a time: while one is pending, another does nothing.
class CoinService : public engine::Ref {
public:
    int getPCoinCount() const { return _paid; }
    int getGCoinCount() const { return _free; }
    bool isCoinCountCached() const { return _paid != unknown && _free != unknown; }
    void clearCoinCountCache() { _paid = _free = unknown; }
    void getCoinAmountFromServer(ServerService::StageId stage, ServerService::CoinCounts done);

    CoinShares getShares(int price, bool isPaidOnly = false) const;  // needs the counts to be known
    // The only way to spend coins. It also reports the purchase to analytics.
    void useAddupCoins(int paid, int free, const CoinPurchase& purchase, ServerService::CoinCounts done);
    // These earn free coins. Only with the server's confirmation do the gifts count as received, or the item as sold.
    void earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds);
    void sellForGCoin(int itemCode, int coins, ServerService::FreeCoinCount done);
    // `failed` is called when the store sold nothing.
    void earnPCoin(const VirtualCoinEntity& pack, std::function<void()> failed, ServerService::Purchased done);

    // At the start: settles the deal that the last run left open, and sends its receipts again.
    void finishOpenDeals(std::function<void()> done);

private:
    using Deal = PlayerCoinDealEntity;
    using Request = std::function<void(ServerService::CoinCounts answered, ServerService::Failed failed)>;
    using Settled = std::function<void(const std::optional<Deal>& finished)>;
    static constexpr int unknown = -1;

    void setCounts(int paid, int free);
    bool areCountsSure() const;
    void tell(const ServerService::CoinCounts& done = {});
    void settle(ServerService::StageId stage, Settled settled, ServerService::Failed failed);
    void afterOpenDeal(std::function<void()> next);
    void begin(const Deal& deal, const Request& request, const ServerService::CoinCounts& done);
    void send(Deal deal, const Request& request, const ServerService::CoinCounts& done);
    void succeed(const ServerService::CoinCounts& done);
    void fail();

    int _paid = unknown, _free = unknown;
    unsigned _countedAt = 0;  // ServerService::getCoinChanges() when the counts arrived
    bool _isDealing = false;
};
