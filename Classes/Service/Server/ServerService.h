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

// What an entry of the server's log is about. The other fields of the entry have short names, which are given here in
// quotes. Doll tickets are tickets that the player exchanges for the prizes of an event.
enum class LogType {
    EventJoined = 1,          // the player has entered the event "eid"
    RankingSeen = 2,          // the player's final rank in the event "eid" is "rk", with "ic" event items
    DollTicketsRestored = 3,  // lost doll tickets of the event "eid" were given back to the player; "rt" is always 1
    ScoreOfOtherEvent = 5,    // the player has won items of the event "peid" while another event, "eid", was open
    EventRebuilt = 8,         // an event has got another board while the player took part in it
    RankingBehind = 9,        // the ranking has a lower score than the device
    // The data of another device could not be downloaded. "eid" is the reason: no answer (1), no valid save (2) or a
    // full disk (4). "st" is the HTTP status, "dl" the encrypted address.
    MigrationDownloadFailed = 1000,
    ResourcesOutdated = 2000,  // the downloaded resource packs are older than the game needs
    // The device has no id from the server. The four types say when the game has noticed it.
    NoUserAtLaunch = 3000,
    NoUserAtResume = 3001,
    NoUserForCoins = 3002,
    NoUserAfterTutorial = 3003,
    ReceiptDeliveredTwice = 3004,  // the store has delivered a receipt again; "tid" is the id of its transaction
    UserTableUnreadable = 3005,    // the table with the player's id cannot be read
    VideoFailed = 4000,            // no video ad could be shown
    // The player has bought something in the casino. "itd" is the id of the casino's offer, "avc" how many are left,
    // and "mc" how many medals the player has now.
    ItemExchanged = 5000,
    // The player has got an id for a move to another device. "sc" is the number of photos that stay on this device, and
    // "sz" their size in KiB.
    MigrationIdIssued = 6000,
    MigrationDataUpdated = 6001,  // the data for a move was uploaded again; "sc" and "sz" as above
};

}  // namespace tamberlink

// The client of the game's server, which knows the player by an id and a token, and keeps the coins. The callback
// `done` of a request is called on the main thread, and only if the request succeeds. Otherwise `failed` is called. By
// default it shows a message box, and tells the screen of the failure by GameEvent::serverOnFailedRequest.
class ServerService : public PurchaseService {
public:
    // Called when a request has failed. If `isRefused` is true, the server has certainly not carried it out. Otherwise
    // the server may have carried out the request, or may still do so.
    using Failed = std::function<void(bool isRefused)>;
    static void onFailedRequest();  // shows a message box, and tells the screen of the failure
    static constexpr auto showFailure = [](bool) { onFailedRequest(); };  // the usual callback for a failure
    static void enableInput();  // tells the screen that a request has failed, without a message box

    // ---- The player at the server ----
    bool hasInitialzedUserData();  // whether the server has given the player an id
    // The server answers these two requests with a new token for the player, and with gifts.
    void initUserData();                            // logs in at the start of the game; a new player gets an id
    void resume(std::function<void()> whenBanned);  // logs in again; call this after a return to the app
    bool getIsBanned() const { return _isBanned; }

    // ---- Coins. Only CoinService calls these, as there must be only one such request at a time ----
    void getCoinAmountInfo(StageId stage, OnCoinCounts done, Failed failed = showFailure);  // asks for the counts
    // Spends coins on an item. `yields`: the items that were drawn from a gacha, for the server's records.
    void requestConsumeCoin(int paid, int free, int itemCode, int amount, const ServerItems& yields, OnCoinCounts done,
                            Failed failed = showFailure);
    // Asks the server to add the free coins of one or more gifts. `type` lists the reasons for the gifts, as numbers
    // that are separated by commas.
    void requestEarnFreeCoin(int amount, const std::string& type, OnFreeCoinCount done, Failed failed = showFailure);
    // Sells room items. The server adds free coins for them.
    void requestConvert(const ServerItems& items, OnFreeCoinCount done, Failed failed = showFailure);
    // Sends the store's receipt for a pack of coins to the server, which adds the coins.
    void requestPurchaseCoin(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack,
                             OnPaidCoinCount done, Failed failed = showFailure);

    // ---- Purchases in the store. See Purchases.cpp ----
    void execPurchasing(const VirtualCoinEntity& pack, Answered done);  // buys a pack of coins in the store
    void retryValidatingReceipt(Answered done);                         // sends all stored receipts to the server again
    // Called by the store when a pack is paid for. Stores the receipt until the server has accepted it.
    static void saveReceipt(const std::string& productId, const std::string& transactionId, const std::string& receipt,
                            const std::string& signature);

    // ---- Moving to another device. If the request fails, `done` gets nullopt, and the player sees no message ----
    // Gets the id that the player has to type on the new device.
    void requestGenerateMigrationId(std::function<void(std::optional<std::string> id)> done);
    // Asks whether the id is still valid.
    void requestValidateMigrationId(const std::string& id, std::function<void(std::optional<bool> isValid)> done);
    // Asks the server to let this device take over the data of another device. `status` is 0 if the server agrees, 1 if
    // one of the ids is wrong, and 2 if the server refuses the move.
    void requestMigration(const std::string& sid, const std::string& migrationId, const std::string& userId,
                          std::function<void(std::optional<int> status)> done);
    // Asks whether the player has moved to another device.
    void requestConfirmMigrationProgress(const std::string& id, std::function<void(std::optional<bool> isMoved)> done);

    // ---- Entries for the server's log. They are sent only once: if the request fails, the entry is lost ----
    using LogType = tamberlink::LogType;
    void requestGeneralActionLog(LogType type);  // adds an entry that has only a type and the player
    // Adds an entry about an event. ActionLogs.cpp tells what the values of each type mean.
    void requestActionLog(LogType type, int eventId, const std::vector<int>& values, std::function<void()> done = {});
    // Logs that the data of another device could not be downloaded.
    void requestMigrateActionLog(int errorKind, long status, const std::string& address);
    // Logs the size and number of the photos that stay on the old device.
    void requestMigrateFileSizeLog(LogType type, long kilobytes, long files);
    void requestExchangeItemLog(int itemId, int remaining, std::int64_t medals);  // logs a purchase in the casino
    void requestDoubleRestoreLog(const std::string& transactionId);  // logs a receipt that the store sent twice
    void requestFailedVideoLog();                                    // logs that no video ad could be shown

private:
    using Succeeded = std::function<void(const ServerReply&)>;
    // Called when there is no usable reply. If `isRefused` is true, the server has certainly not carried out the
    // request.
    using Unusable = std::function<void(const std::string& why, bool isRefused)>;

    const PlayerPurchaseEntity& credentials();  // the player's id and token; cached, so change them by store() only
    void store(const PlayerPurchaseEntity& received);  // saves the player's id and token
    ServerRequest get(const char* path);               // prepares a GET request for send()
    ServerRequest post(const char* path);              // prepares a POST request for send()
    ServerRequest log(LogType type);                   // begins an entry for the server's log
    // Sends the request, and calls one of the two functions when it has ended.
    void send(const ServerRequest& request, Succeeded succeeded, Failed failed = showFailure);
    // Parses the response, and then calls onReply().
    void onResponse(const engine::HttpResponse& response, const Succeeded& succeeded, const Unusable& unusable);
    // Calls `succeeded` or, if the reply cannot be used, `unusable`.
    void onReply(ServerReply reply, const Succeeded& succeeded, const Unusable& unusable);
    // Sends an entry for the log; ignores a failure.
    void sendLogEntry(const ServerRequest& entry, std::function<void()> done = {});
    void updateToken(const ServerReply& reply);  // saves the new token, if the reply has one
    // Returns a callback that reads the count of free coins from a reply, and passes it to `done`.
    Succeeded readFreeCount(OnFreeCoinCount done);

    bool hasId() { return !credentials().user_id.empty(); }  // whether the server knows the player
    enum class Registration { Registered, Unregistered, Unreadable };
    Registration checkRegistration();  // finds out whether the player has an id; if this is unreadable, shows an error
    // `requestToken`: the player's token when the request was sent.
    using UserDataReceived = std::function<void(const ServerReply& reply, const std::string& requestToken)>;
    void requestUserData(StageId stage, UserDataReceived received, Failed failed);  // asks for token, coins and gifts
    void storeCredentials(const ServerReply& reply, const std::string& requestToken);  // saves the new id and token
    // Asks the server for a new token and for gifts. At the first launch, the server also gives the player an id. If
    // the player has no id at a later login, only reports `logTypeIfIdMissing` to the server, and shows an error.
    // `whenBanned` is called if the server has banned the player.
    void logIn(StageId stage, LogType logTypeIfIdMissing, std::function<void()> whenBanned = {});
    // Called with the answer to logIn(). Saves the new token, and grants gifts.
    void onLaunchGetUserData(const ServerReply& reply, const std::string& requestToken,
                             const std::function<void()>& whenBanned);
    struct Compensation;  // a gift that makes up for a fault of the game
    static std::vector<Compensation> readCompensations(const ServerReply& reply);  // the gifts in a reply
    // Grants the gifts, unless the player has moved to another device.
    void onCompensationsReceived(const std::vector<Compensation>& compensations);
    void grantCompensations(const std::vector<Compensation>& compensations);  // puts them into the gift box
    // Makes a backup, and then tells the server that the gifts have arrived. Does nothing if the player may be moving
    // to another device.
    void reportCompensationsReceived(const std::vector<int>& ids);
    // Tells the server that the gifts have arrived, so that it does not send them again.
    void requestPartialComp(const std::vector<int>& ids);

    // Stores how many coins the player is offered now, and at what price: the payment may come days later. Then opens
    // the phone's app store.
    void buyInStore(const VirtualCoinEntity& pack, const Answered& done);
    void showStore(const VirtualCoinEntity& pack, const Answered& done);  // opens the store, where the player pays
    // Sends the receipts to the server, one after the other.
    void validateInTurn(std::vector<PlayerPurchaseReceiptEntity> receipts, Answered done);
    void onReceiptAccepted(const ServerReply& reply, const PlayerPurchaseReceiptEntity& receipt,
                           const VirtualCoinEntity& pack, const OnPaidCoinCount& done);
    // Grants the gifts that came with coins which the player has bought on other phones, and notes the purchases.
    static void importPurchasesFromOtherPhones(const std::vector<ServerReply>& purchases);

    bool _isBanned = false;
    std::optional<PlayerPurchaseEntity> _credentials;
};
