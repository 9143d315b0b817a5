#pragma once
#include "DataModel/Shop/PlayerCoinDealEntity.h"
#include "GameEvents.h"
#include "Service/Server/ServerService.h"

enum class CoinType { Paid = 0, Free = 1 };

// Something to be bought with coins, prepared without changing anything: what a draw yields is drawn, but not given.
struct CoinPurchase {
    int itemCode = -1;
    int amount = 1;
    ServerItems yields = {};
    std::vector<int> draw = {};  // of a gacha, as GachaService notes it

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
// here are those that it told last, unknown after every change of scene. A change is answered one frame after the
// server's yes, and then told by GameEvent::updateCoinCount; when it did not come about, the function is not
// called.
//
// Every deal happens once or not at all. It is noted before the server is asked, and the note goes in the transaction
// that grants. Where the answer is lost, the counts tell what became of it, for only this device changes them. There is
// one deal at a time: while one is on its way, another does nothing.
class CoinService : public engine::Ref {
public:
    int getPCoinCount() const { return _paid; }
    int getGCoinCount() const { return _free; }
    bool isCoinCountCached() const { return _paid != unknown && _free != unknown; }
    void clearCoinCountCache() { _paid = _free = unknown; }
    void getCoinAmountFromServer(ServerService::StageId stage, ServerService::CoinCounts done);

    CoinShares getShares(int price, bool isPaidOnly = false) const;  // once the counts are known
    // The one way to spend coins. It tells analytics what they bought.
    void useAddupCoins(int paid, int free, const CoinPurchase& purchase, ServerService::CoinCounts done);
    // What brings the coins goes with the server's yes: these gifts count as received, that thing as sold.
    void earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds);
    void sellForGCoin(int itemCode, int coins, ServerService::FreeCoinCount done);
    // `failed`: the store sold nothing.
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
    unsigned _countedAt = 0;  // the server's getCoinChanges() when it told them
    bool _isDealing = false;
};
