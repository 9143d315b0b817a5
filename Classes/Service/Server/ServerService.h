#pragma once
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "Service/Server/ServerItem.h"
#include "Service/Shop/PurchaseService.h"
#include <set>

class ServerReply;
class ServerRequest;

namespace tamberlink {

// The types of the server's action log.
enum class LogType {
    EventJoined = 1,
    RankingSeen = 2,
    DollTicketsRestored = 3,
    ScoreOfOtherEvent = 5,
    EventRebuilt = 8,
    RankingBehind = 9,
    MigrationDownloadFailed = 1000,
    ResourcesOutdated = 2000,
    NoUserAtLaunch = 3000,
    NoUserAtResume = 3001,
    NoUserForCoins = 3002,
    NoUserAfterTutorial = 3003,
    ReceiptDeliveredTwice = 3004,
    UserTableUnreadable = 3005,
    VideoFailed = 4000,
    ItemExchanged = 5000,
    MigrationIdIssued = 6000,
    MigrationDataUpdated = 6001,
};

}  // namespace tamberlink

// The client of the game's server, which knows the player by an id and a token, and keeps the coins. Callbacks run on
// the main thread. When a request fails, its callback is not called: input is enabled again,
// GameEvent::serverOnFailedRequest is dispatched, and a message box tells the player.
class ServerService : public PurchaseService {
public:
    using CoinCounts = std::function<void(int paid, int free)>;
    using FreeCoinCount = std::function<void(int free)>;
    using Failed = std::function<void()>;
    static void onFailedRequest();
    static void releaseInput();  // like onFailedRequest(), without the message box

    // ---- The player at the server ----
    // The screen that makes a request, for the server's statistics.
    enum class StageId {
        FirstLaunch = 1,
        Launch,
        Resume,
        Shop,
        DiceRecovery,
        RoomSelect,
        Gacha,
        GachaTenResult,
        SlotRecovery,
        CasinoRecovery,
        DoubleDice,
        BattleLost,
        ShopItem,
    };
    // Whether the server has issued an id. Returns nullopt when the table cannot be read; the screen then shows an
    // error.
    std::optional<bool> hasInitialzedUserData();
    // At launch and after a return from the background: refreshes the credentials, and fetches the server's gifts.
    void initUserData();
    void resume(std::function<void()> whenBanned);
    bool getIsBanned() const { return _isBanned; }
    // Requests the coin counts, and asks again if a change of the coins overlapped the request.
    void getCoinAmountInfo(StageId stage, CoinCounts done, Failed failed = onFailedRequest);

    // ---- Coins: the game goes through CoinService ----
    void requestConsumeCoin(int paid, int free, int itemCode, int amount, const ServerItems& yields, CoinCounts done,
                            Failed failed = onFailedRequest);
    // One at a time: while a grant is on its way, another does nothing.
    void requestEarnFreeCoin(int amount, const std::string& type, FreeCoinCount done, Failed failed = onFailedRequest);
    void requestConvert(const ServerItems& items, FreeCoinCount done, Failed failed = onFailedRequest);
    // The number of coin-changing requests sent so far. As long as it stays the same, so do the counts.
    unsigned getCoinChanges() const { return _coinChanges; }

    // ---- Purchases in the store ----
    // A receipt is stored until the server has accepted it. Stored receipts are sent first, and a refused one blocks
    // the rest.
    using Purchased = std::function<void(int paid, bool hasCount)>;
    void execPurchasing(const VirtualCoinEntity& pack, std::function<void()> failed, Purchased done);
    void retryValidatingReceipt(std::function<void()> done);
    static void saveReceipt(const std::string& productId, const std::string& transactionId, const std::string& receipt,
                            const std::string& signature);

    // ---- Moving to another device. A failed request gives nullopt, and shows no message ----
    void requestGenerateMigrationId(std::function<void(std::optional<std::string> id)> done);
    void requestValidateMigrationId(const std::string& id, std::function<void(std::optional<bool> isValid)> done);
    void requestMigration(const std::string& sid, const std::string& id, const std::string& userId,
                          std::function<void(std::optional<int> status)> done);
    void requestConfirmMigrationProgress(const std::string& id, std::function<void(std::optional<bool> isMoved)> done);

    // ---- Logs: nobody waits for them, and one that fails is lost ----
    using LogType = tamberlink::LogType;
    void requestGeneralActionLog(LogType type);
    void requestActionLog(LogType type, int eventId, const std::vector<int>& values, std::function<void()> done = {});
    void requestMigrateActionLog(int errorKind, long status, const std::string& address);
    void requestMigrateFileSizeLog(LogType type, long kilobytes, long files);
    void requestExchangeItemLog(int itemId, int remaining, std::int64_t medals);
    void requestDoubleRestoreLog(const std::string& transactionId);
    void requestFailedVideoLog();

private:
    using Succeeded = std::function<void(const ServerReply&)>;

    static PlayerPurchaseEntity credentials();
    static ServerRequest get(const char* path);
    static ServerRequest post(const char* path);
    static ServerRequest log(LogType type);
    void send(const ServerRequest& request, Succeeded succeeded, Failed failed = onFailedRequest);
    void sendCoinChange(const ServerRequest& request, Succeeded succeeded, Failed failed = onFailedRequest);
    void sendLog(const ServerRequest& request, std::function<void()> done = {});
    static void updateToken(const ServerReply& reply);

    void requestUserData(StageId stage, LogType withoutUser, Succeeded succeeded, Failed failed = onFailedRequest);
    void onLaunchGetUserData(const ServerReply& reply, const std::function<void()>& whenBanned);
    void requestPartialComp(const std::vector<int>& ids);

    void validateNext(std::vector<PlayerPurchaseReceiptEntity> receipts, std::function<void()> done);
    void requestPurchaseCoin(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Purchased done);

    bool _isBanned = false, _isEarningCoins = false;
    unsigned _coinChanges = 0;
    std::set<unsigned> _changesUnderWay;
};
