#pragma once
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "Service/Server/CoinAnswers.h"
#include "Service/Server/ServerItem.h"
#include "Service/Shop/PurchaseService.h"

namespace engine {
struct HttpResponse;
}
class ServerReply;
class ServerRequest;

namespace tamberlink {

// The types of the server's action log, and what its other fields tell.
enum class LogType {
    EventJoined = 1,                 // eid: the event, here and below
    RankingSeen = 2,                 // after the event. rk: the place; ic: the items collected
    DollTicketsRestored = 3,         // rt: always 1
    ScoreOfOtherEvent = 5,           // eid: the open event; peid: the one that the score is for
    EventRebuilt = 8,                // the event has moved to another board
    RankingBehind = 9,               // the ranking knows a lower score than the device
    MigrationDownloadFailed = 1000,  // eid: 1 no answer, 2 no save, 4 disk full; st: HTTP status; dl: encrypted address
    ResourcesOutdated = 2000,        // what the device has downloaded is older than the app
    NoUserAtLaunch = 3000,           // the server has not given the device an id
    NoUserAtResume = 3001,
    NoUserForCoins = 3002,
    NoUserAfterTutorial = 3003,
    ReceiptDeliveredTwice = 3004,  // tid: the store's transaction
    UserTableUnreadable = 3005,
    VideoFailed = 4000,           // what the ad networks have told: requestFailedVideoLog()
    ItemExchanged = 5000,         // in the casino. itd: the offer; avc: how many of it are left; mc: the medals left
    MigrationIdIssued = 6000,     // sc: photos that stay behind; sz: their size in KiB
    MigrationDataUpdated = 6001,  // the same
};

}  // namespace tamberlink

// The client of the game's server, which knows the player by an id and a token, and keeps the coins. Callbacks run on
// the main thread. When a request fails, its callback is not called: input is enabled again,
// GameEvent::serverOnFailedRequest is dispatched, and a message box tells the player.
class ServerService : public PurchaseService {
public:
    // After a failure the request may have been carried out, or may yet be, unless it was refused.
    using Failed = std::function<void(bool isRefused)>;
    static void onFailedRequest();
    static constexpr auto tellPlayer = [](bool) { onFailedRequest(); };
    static void releaseInput();  // like onFailedRequest(), without the message box

    // ---- The player at the server ----
    // Whether the server has issued an id. Returns nullopt when the table cannot be read; the screen then shows an
    // error.
    std::optional<bool> hasInitialzedUserData();
    // At launch and after a return from the background: refreshes the credentials, and fetches the server's gifts.
    void initUserData();
    void resume(std::function<void()> whenBanned);
    bool getIsBanned() const { return _isBanned; }

    // ---- Coins: the game goes through CoinService, which has one of these requests under way at a time ----
    void getCoinAmountInfo(StageId stage, CoinCounts done, Failed failed = tellPlayer);
    void requestConsumeCoin(int paid, int free, int itemCode, int amount, const ServerItems& yields, CoinCounts done,
                            Failed failed = tellPlayer);
    void requestEarnFreeCoin(int amount, const std::string& type, FreeCoinCount done, Failed failed = tellPlayer);
    void requestConvert(const ServerItems& items, FreeCoinCount done, Failed failed = tellPlayer);
    void requestPurchaseCoin(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack,
                             PaidCoinCount done, Failed failed = tellPlayer);

    // ---- Purchases in the store ----
    // A receipt is stored until the server has accepted it. Stored receipts are sent first, and a refused one blocks
    // the rest.
    void execPurchasing(const VirtualCoinEntity& pack, Answered done);
    void retryValidatingReceipt(Answered done);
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
    using Refused = std::function<void(const std::exception& why)>;

    const PlayerPurchaseEntity& credentials();  // read once: they change with store() only
    void store(const PlayerPurchaseEntity& credentials);
    ServerRequest get(const char* path);
    ServerRequest post(const char* path);
    ServerRequest log(LogType type);
    void send(const ServerRequest& request, Succeeded succeeded, Failed failed = tellPlayer);
    void receive(const engine::HttpResponse& response, const Succeeded& succeeded, const Refused& refused);
    void handle(ServerReply reply, const Succeeded& succeeded, const Refused& refused);
    void sendLog(const ServerRequest& request, std::function<void()> done = {});
    void updateToken(const ServerReply& reply);
    void setToken(const std::string& token);
    Succeeded readFreeCount(FreeCoinCount done);  // the handler of a reply with the count of free coins

    void requestUserData(StageId stage, LogType withoutUser, Succeeded succeeded, Failed failed = tellPlayer);
    void onLaunchGetUserData(const ServerReply& reply, const std::function<void()>& whenBanned);
    struct Compensation;  // a gift from the server that makes up for something
    static std::vector<Compensation> readCompensations(const ServerReply& reply);
    void grantCompensations(const std::vector<Compensation>& compensations);
    void requestPartialComp(const std::vector<int>& ids);

    void buyInStore(const VirtualCoinEntity& pack, const Answered& done);
    void validateInTurn(std::vector<PlayerPurchaseReceiptEntity> receipts, Answered done);
    static void completePacks(const std::vector<ServerReply>& packs);

    bool _isBanned = false;
    std::optional<PlayerPurchaseEntity> _credentials;
};
