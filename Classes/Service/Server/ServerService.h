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

// What an entry of the server's log is about. The names in quotes are those of its other fields. Doll tickets are
// exchanged for the prizes of an event.
enum class LogType {
    EventJoined = 1,          // the player has entered the event "eid"
    RankingSeen = 2,          // the player's final rank in the event "eid" is "rk", with "ic" event items
    DollTicketsRestored = 3,  // lost ones of the event "eid" were given back; "rt" is always 1
    ScoreOfOtherEvent = 5,    // items of the event "peid" were won while the event "eid" was open
    EventRebuilt = 8,         // an event of the player has got another board
    RankingBehind = 9,        // the ranking has a lower score than the device
    // The save of another device could not be downloaded. The entry's field "eid" tells why (1: no answer, 2: the save
    // is not valid, 4: the disk is full), "st" is the HTTP status, and "dl" the save's address, encrypted.
    MigrationDownloadFailed = 1000,
    ResourcesOutdated = 2000,
    // The device has no id from the server.
    NoUserAtLaunch = 3000,
    NoUserAtResume = 3001,
    NoUserForCoins = 3002,
    NoUserAfterTutorial = 3003,
    ReceiptDeliveredTwice = 3004,  // by the store; the entry's field "tid" is the id of the payment
    UserTableUnreadable = 3005,
    VideoFailed = 4000,
    // Bought in the casino. "itd": the offer's id, "avc": how many are left, "mc": the player's medals.
    ItemExchanged = 5000,
    // For a move to another device. "sc": how many photos stay on this device, "sz": their size in KiB.
    MigrationIdIssued = 6000,
    MigrationDataUpdated = 6001,  // "sc" and "sz" as above
};

}  // namespace tamberlink

// The client of the game's server, which keeps the coins. If a request succeeds, `done` is called on the main thread,
// otherwise `failed`, which by default shows a message box, and sends GameEvent::serverOnFailedRequest.
class ServerService : public PurchaseService {
public:
    // `isRefused`: the server has certainly not carried out the request. Otherwise it may have, or may still do so.
    using Failed = std::function<void(bool isRefused)>;
    static void onFailedRequest();
    static constexpr auto showFailure = [](bool) { onFailedRequest(); };
    static void enableInput();  // like onFailedRequest(), but without a message box

    // ---- The player at the server ----
    bool hasInitialzedUserData();  // whether the server has given the player an id
    // Both functions log the player in, which also brings a new token, and gifts.
    void initUserData();
    void resume(std::function<void()> whenBanned);  // call this after a return to the app
    bool getIsBanned() const { return _isBanned; }

    // ---- Coins. Only CoinService calls these, as there must be only one such request at a time ----
    void getCoinAmountInfo(StageId stage, OnCoinCounts done, Failed failed = showFailure);
    // `yields`: what was drawn from a gacha.
    void requestConsumeCoin(int paid, int free, int itemCode, int amount, const ServerItems& yields, OnCoinCounts done,
                            Failed failed = showFailure);
    // For gifts. `type`: the reasons for them, such as "1,5".
    void requestEarnFreeCoin(int amount, const std::string& type, OnFreeCoinCount done, Failed failed = showFailure);
    // Sells room items for free coins.
    void requestConvert(const ServerItems& items, OnFreeCoinCount done, Failed failed = showFailure);
    // A receipt counts only once, even if it is sent again.
    void requestPurchaseCoin(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack,
                             OnPaidCoinCount done, Failed failed = showFailure);

    // ---- Purchases in the store. See Purchases.cpp ----
    void execPurchasing(const VirtualCoinEntity& pack, Answered done);
    void retryValidatingReceipt(Answered done);  // sends all stored receipts to the server again
    // Called when the store reports a payment.
    static void saveReceipt(const std::string& productId, const std::string& transactionId, const std::string& receipt,
                            const std::string& signature);

    // ---- Moving to another device. If the request fails, `done` gets nullopt, and the player sees no message ----
    void requestGenerateMigrationId(std::function<void(std::optional<std::string> id)> done);
    void requestValidateMigrationId(const std::string& id, std::function<void(std::optional<bool> isValid)> done);
    // Asks for the data of another device. `status`: 0: agreed, 1: one of the ids is wrong, 2: refused.
    void requestMigration(const std::string& sid, const std::string& migrationId, const std::string& userId,
                          std::function<void(std::optional<int> status)> done);
    void requestConfirmMigrationProgress(const std::string& id, std::function<void(std::optional<bool> isMoved)> done);

    // ---- Entries for the server's log. They are sent only once: if the request fails, the entry is lost ----
    using LogType = tamberlink::LogType;
    void requestGeneralActionLog(LogType type);
    // `values`: the fields that LogType names for this type, apart from "eid".
    void requestActionLog(LogType type, int eventId, const std::vector<int>& values, std::function<void()> done = {});
    // Reports that the data of another device could not be downloaded.
    void requestMigrateActionLog(int errorKind, long status, const std::string& address);
    // Reports the photos that stay on the old device when the player moves.
    void requestMigrateFileSizeLog(LogType type, long kilobytes, long files);
    void requestExchangeItemLog(int itemId, int remaining, std::int64_t medals);  // a purchase in the casino
    void requestDoubleRestoreLog(const std::string& transactionId);               // a receipt that the store sent twice
    void requestFailedVideoLog();

private:
    using Succeeded = std::function<void(const ServerReply&)>;
    // Like Failed, with a reason for the log.
    using Unusable = std::function<void(const std::string& why, bool isRefused)>;

    const PlayerPurchaseEntity& credentials();  // the player's id and token; cached, so change them by store() only
    void store(const PlayerPurchaseEntity& received);
    ServerRequest get(const char* path);
    ServerRequest post(const char* path);
    ServerRequest log(LogType type);
    void send(const ServerRequest& request, Succeeded succeeded, Failed failed = showFailure);
    void onResponse(const engine::HttpResponse& response, const Succeeded& succeeded, const Unusable& unusable);
    void onReply(ServerReply reply, const Succeeded& succeeded, const Unusable& unusable);
    void sendLogEntry(const ServerRequest& entry, std::function<void()> done = {});
    void updateToken(const ServerReply& reply);  // if the reply has one
    Succeeded readFreeCount(OnFreeCoinCount done);

    bool hasId() { return !credentials().user_id.empty(); }
    enum class Registration { Registered, Unregistered, Unreadable };
    Registration checkRegistration();
    // `requestToken`: the player's token when the request was sent.
    using UserDataReceived = std::function<void(const ServerReply& reply, const std::string& requestToken)>;
    void requestUserData(StageId stage, UserDataReceived received, Failed failed);
    void storeCredentials(const ServerReply& reply, const std::string& requestToken);
    void logIn(StageId stage, LogType logTypeIfIdMissing, std::function<void()> whenBanned = {});
    void onLaunchGetUserData(const ServerReply& reply, const std::string& requestToken,
                             const std::function<void()>& whenBanned);
    struct Compensation;  // a gift that makes up for a fault of the game
    static std::vector<Compensation> readCompensations(const ServerReply& reply);
    void onCompensationsReceived(const std::vector<Compensation>& compensations);
    void grantCompensations(const std::vector<Compensation>& compensations);
    void reportCompensationsReceived(const std::vector<int>& ids);
    // Tells the server that the gifts have arrived.
    void requestPartialComp(const std::vector<int>& ids);

    void buyInStore(const VirtualCoinEntity& pack, const Answered& done);
    void showStore(const VirtualCoinEntity& pack, const Answered& done);
    void validateInTurn(std::vector<PlayerPurchaseReceiptEntity> receipts, Answered done);
    void onReceiptAccepted(const ServerReply& reply, const PlayerPurchaseReceiptEntity& receipt,
                           const VirtualCoinEntity& pack, const OnPaidCoinCount& done);
    static void importPurchasesFromOtherPhones(const std::vector<ServerReply>& purchases);

    bool _isBanned = false;
    std::optional<PlayerPurchaseEntity> _credentials;
};
