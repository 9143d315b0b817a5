#pragma once
#include "Service/ServerService.h"

enum class CoinType { Paid = 0, Free = 1 };

// Something to be bought with coins, prepared without changing anything: what a draw yields is drawn, but not given.
struct CoinPurchase {
    int itemCode = -1;
    int amount = 1;
    ServerItems yields = {};
    // Gives the goods, moves the counters and writes the history. It runs once the server has taken the coins, and all
    // that it stores is stored together.
    std::function<void()> grant;
};

// How a price is paid, free coins first, and how many coins the player lacks for it.
struct CoinShares {
    int paid, free, lacking;
    bool operator==(const CoinShares&) const = default;
};

// The player's two kinds of coins: paid ones come from the store, free ones from the game. The server keeps the counts;
// here are those that it told last, unknown after every change of scene. A change is answered one frame after the
// server's yes, and then told by "EVENT_CUSTOM_UPDATE_COIN_COUNT". When the server says no, or nothing, nothing has
// changed, and the function is not called.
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

    // These two are answered at once, to take away what brought the coins.
    void earnGCoin(int amount, const std::string& type, ServerService::FreeCoinCount done);
    void sellForGCoin(const ServerItems& items, ServerService::FreeCoinCount done);
    // `failed`: the store sold nothing.
    void earnPCoin(const VirtualCoinEntity& pack, std::function<void()> failed, ServerService::Purchased done);

private:
    static constexpr int unknown = -1;
    template <class Done, class... Counts> void tell(const Done& done, Counts... counts);
    void settle(const ServerService::FreeCoinCount& done, int free);

    int _paid = unknown, _free = unknown;
};
