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
    ServerItems yields = {};             // the items of a gacha's draw, for the server's records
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
// A deal is a change of the counts that the game asks for: a purchase, a sale, or gifts of coins. If the server's
// answer gets lost, the game must still find out whether the player has paid. So sendDeal() stores a record of the deal
// before it sends the request. There is one request at a time. The request of a deal ends in one of three ways:
//
//     The server accepts the deal.    onAccepted() grants the goods, and deletes the record.
//     The server refuses it.          onNotAccepted() deletes the record.
//     No answer comes.                The deal stays open. onNotAccepted() asks for the counts.
//
// onCounted() compares new counts with the last ones. They show for each open deal whether the server carried it out:
//
//     Nothing has changed.            No open deal was carried out yet. A slow server may still do it.
//     Open deals explain the change.  They were carried out: their goods are granted.
//     Nothing explains the change,    The counts come from a server that lags behind, and are ignored.
//       within a minute after a deal
//     Nothing explains it, later.     Something else has changed the coins, such as a refund. The deals stay open.
//
// A deal that is still open after a day was not carried out: updateOpenDeals() deletes its record.
//
// Packs of coins from the store change the counts, too, and another phone may redeem a pack at any time. So this class
// also keeps the counts that it expects. If the server has reported other counts, the game asks for them again before
// the next deal: the answer names the packs which were redeemed.
//
// Each end of a deal and each new count sends GameEvent::updateCoinCount, for what is offered for coins, and
// GameEvent::ownedChanged, for what shows the coins or the goods. `done` is the callback of the popup that started the
// deal. It is called exactly once, just before updateCoinCount, and has to be guarded by whileAlive().
class CoinService : public engine::Ref {
public:
    using Counts = std::pair<int, int>;  // how many paid and free coins the player has

    int getPCoinCount() const { return _isCached ? std::max(_paid, 0) : unknown; }  // the paid coins; -1: not known
    int getGCoinCount() const { return _isCached ? std::max(_free, 0) : unknown; }  // the free coins; -1: not known
    int getPCoinDebt() const { return _isCached ? std::max(-_paid, 0) : 0; }        // paid coins owed after a refund
    bool isCoinCountCached() const { return _isCached; }                            // whether the counts are known
    void clearCoinCountCache() { _isCached = false; }            // makes the next screen ask the server for the counts
    void getCoinAmountFromServer(StageId stage, Answered done);  // asks the server for the counts

    // Call this only when the counts are known. With `isPaidOnly`, free coins cannot pay for any part of the price.
    CoinShares getShares(int price, bool isPaidOnly = false) const;  // splits a price into paid and free coins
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
    // Call this when the server has changed the counts without a deal. Otherwise this class would take the change for
    // the effect of an open deal, or ignore the next counts.
    void addExpectedChange(int paid, int free);  // adds this change to the counts that the game expects

    void settleDeals(Answered done);  // finds out whether open deals were carried out
    // Called at the start, and after each return to the app.
    void finishOpenDeals(Answered done);  // settles the open deals, and sends stored receipts again

private:
    using Deal = PlayerCoinDealEntity;
    // Sends a deal's request to the server. Then either `accepted` or `failed` is called.
    using Request = std::function<void(CoinCounts accepted, std::function<void(bool isRefused)> failed)>;
    // Called when the counts are certain, with the open deals that turned out to have been carried out.
    using Counted = std::function<void(const std::vector<Deal>& carriedOut)>;
    struct Waiting {  // a caller that waits for the counts
        Counted counted;
        Answered done;  // called instead when the counts cannot be fetched
    };
    enum class Running { None, Count, Change };  // the kind of request that the server has yet to answer
    static constexpr int unknown = -1;           // stands for a count that the server has not told

    // ---- A deal ----
    // Sends the deal. If older deals are open, first finds out what became of them.
    void startDeal(const Deal& deal, const Answered& done, const Request& request);
    // Sends the deal, unless it is one of those that were carried out.
    void startDealAfterCount(const Deal& deal, const Answered& done, const Request& request,
                             const std::vector<Deal>& carriedOut);
    void sendDeal(Deal deal, const Answered& done, const Request& request);  // stores a record, then sends the request
    void onAccepted(const Deal& deal, const Counts& counts, const Answered& done);  // gives the player the goods
    // Called when the server has refused the deal, or has not answered.
    void onNotAccepted(const Deal& deal, bool isRefused, const Answered& done);
    // Tells the caller whether the deal was carried out after all.
    void onDealCounted(const Deal& deal, const Answered& done, const std::vector<Deal>& carriedOut);

    // ---- New counts ----
    // Whether the server has reported the counts that the game expects.
    bool areCountsExpected() const { return _expected == Counts(_paid, _free); }
    bool areCountsSure() const;  // whether the last counts are certainly still right
    // Calls `counted` when the counts are certain, or `done` if the server does not tell them.
    void waitForCounts(StageId stage, Counted counted, Answered done);
    void requestCounts(StageId stage);     // asks the server for the counts
    Counts getLastCounts() const;          // the counts with which the next ones are compared
    bool isJustAfterDeal() const;          // whether the server may still send old counts
    void onCounted(Counts counts);         // finds out which open deals were carried out
    void onNotCounted();                   // tells all who wait that the request has failed
    void countAgainLater();                // asks for the counts again in a minute, if that is still necessary
    void setCounts(const Counts& counts);  // stores the counts that the server has told

    // ---- Packs from the store ----
    void sendReceipt(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, const Answered& done);
    // Called when the server has added the coins of a pack. `paid`: the new count, if the server has told it.
    void updateCountsAfterPack(int packCoins, std::optional<int> paid, bool wereSure);

    // ---- The end of a request ----
    void endRequest(const std::vector<Deal>& carriedOut);       // calls back everyone who waits for the counts
    void reportOutcome(const Answered& done, Outcome outcome);  // calls `done`, and shows the new counts everywhere
    void updateScreens() { reportOutcome(/*done=*/{}, Outcome::Done); }  // shows the new counts everywhere
    void reportFailure(const Answered& done);  // shows the player an error message, and calls `done`

    int _paid = 0, _free = 0;            // the last counts from the server; below 0: the player owes coins
    Counts _expected;                    // the counts that the server should have by now
    bool _isCached = false;              // whether these counts may still be used
    bool _isSure = false;                // whether the counts are certain: not while a deal or receipt has no answer
    std::int64_t _lastDealAt = 0;        // when a deal last changed the counts; 0: they are uncertain
    bool _areCountsJustFetched = false;  // true while the callbacks in _waiting are called
    Running _running = Running::None;    // the request that the server has yet to answer
    std::vector<Waiting> _waiting;       // the callers who wait until the counts are certain
};
