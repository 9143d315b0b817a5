// ServerService: the player's id and token, the counts of coins, and gifts that make up for faults of the game.
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/CommonNativeBridge.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/Game/CommonService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/CompensationService.h"
#include "engine/base/Events.h"
#include "engine/base/Value.h"
#include "server/FieldNames.h"

using namespace engine;

// Finds out whether the server has given the player an id. If the save cannot be read, the player sees an error.
ServerService::Registration ServerService::checkRegistration() {
    constexpr int unreadable = -1;
    // The table has a single row with the player's id. It is empty until the server has given that id.
    const int rowCount = PlayerDAO<PlayerPurchaseEntity>::getInstance()->countAlldata();
    if (rowCount != unreadable) return rowCount > 0 ? Registration::Registered : Registration::Unregistered;
    requestGeneralActionLog(LogType::UserTableUnreadable);
    constexpr int errorCode = 1;  // shown to the player, for the support team
    dispatchEvent(GameEvent::showErrorPopup, errorCode);
    return Registration::Unreadable;
}

bool ServerService::hasInitialzedUserData() { return checkRegistration() == Registration::Registered; }

// Logs the player in at the start of the game. The first login gives a new player an id from the server.
void ServerService::initUserData() {
    switch (checkRegistration()) {
    case Registration::Registered: logIn(StageId::Launch, /*logTypeIfIdMissing=*/LogType::NoUserAtLaunch); break;
    case Registration::Unregistered: {
        // Each new player gets an id before the tutorial begins. Whoever has finished the tutorial, and has none, has
        // lost it, and plays on without a login. The first login needs no id, so it never uses the log type.
        const bool isNewPlayer = !common()->isMainTutorialFinished();
        if (isNewPlayer) logIn(StageId::FirstLaunch, /*logTypeIfIdMissing=*/LogType::NoUserAtLaunch);
        break;
    }
    case Registration::Unreadable: break;  // the player has seen an error
    }
}

// After the login, also asks the store for purchases that were paid meanwhile.
void ServerService::resume(std::function<void()> whenBanned) {
    logIn(StageId::Resume, LogType::NoUserAtResume, std::move(whenBanned));
}

// Logs the player in at the server, which may answer with gifts. `stage` tells when this happens:
//
//     FirstLaunch   A new player starts the game, and gets an id from the server.
//     Launch        The game starts again.
//     Resume        The player returns to the running game, maybe after a payment in the store.
//
// If the server has banned the player, `whenBanned` is called.
void ServerService::logIn(StageId stage, LogType logTypeIfIdMissing, std::function<void()> whenBanned) {
    const bool isFirstLaunch = stage == StageId::FirstLaunch;
    if (!isFirstLaunch && !hasId()) {  // the save has lost the id, without which the server does not know the player
        requestGeneralActionLog(logTypeIfIdMissing);
        onFailedRequest();  // shows an error
        return;
    }
    auto received = [=, this](const ServerReply& reply, const std::string& requestToken) {
        onLaunchGetUserData(reply, requestToken, whenBanned);  // stores the gifts, or calls whenBanned()
        // The player may have paid for coins in the store. Only the game's server can add them, so the store is asked
        // for payments only now that the server has answered.
        if (stage == StageId::Resume) NativeExt::InAppPurchaseBridge::askForPurchases();
    };
    requestUserData(stage, received, showFailure);
}

// Asks the server for the counts of coins, gifts, the packs of coins that the player has bought, and a new token, which
// the player's next requests need.
void ServerService::requestUserData(StageId stage, UserDataReceived received, Failed failed) {
    ServerRequest request = get("/api/gtu");
    if (stage != StageId::FirstLaunch) request.user();  // the player's id, which a new player does not have yet
    request.raw(field::stage, static_cast<int>(stage))
        .raw(field::version, player().app_ver)
        .encoded(field::userAgent, NativeExt::CommonNativeBridge::getUserAgent());
    // The reply has a new token for the player. But if another reply brings a newer one meanwhile, that one must stay.
    // To notice this, `received` also gets the token that the player has now, before the request.
    auto succeeded = [received = std::move(received), requestToken = credentials().token](const ServerReply& reply) {
        received(reply, requestToken);
    };
    send(request, succeeded, std::move(failed));
}

static PlayerPurchaseEntity readCredentials(const ServerReply& reply) {
    PlayerPurchaseEntity credentials;
    credentials.user_id = reply.id(field::user);
    credentials.token = reply.decrypted(field::token);
    credentials.sid = reply.text(field::sid);
    return credentials;
}

// If a deal in coins has brought a newer token since the request was sent, the newer one stays.
void ServerService::storeCredentials(const ServerReply& reply, const std::string& requestToken) {
    PlayerPurchaseEntity received = readCredentials(reply);
    const bool hasNewerToken = credentials().token != requestToken;
    if (hasNewerToken) received.token = credentials().token;
    store(received);
}

struct ServerService::Compensation {
    int id, itemCode, amount;
    std::string message;
};

std::vector<ServerService::Compensation> ServerService::readCompensations(const ServerReply& reply) {
    std::vector<Compensation> compensations;
    for (const ServerReply& entry : reply.list(field::gifts))
        compensations.push_back({entry.decryptedNumber(field::giftId), entry.decryptedNumber(field::item),
                                 entry.decryptedNumber(field::amount), entry.text(field::message)});
    return compensations;
}

// The server has answered the player's login, at the start of the game or after a return to it.
void ServerService::onLaunchGetUserData(const ServerReply& reply, const std::string& requestToken,
                                        const std::function<void()>& whenBanned) {
    const bool isBanned = reply.has(field::isBanned) && reply.number(field::isBanned) == 1;
    if (isBanned) {
        _isBanned = true;
        notify(whenBanned);
        return;
    }
    // Gifts for the game's faults, read first: if this throws, nothing has changed.
    const auto compensations = readCompensations(reply);
    storeCredentials(reply, requestToken);
    _isBanned = false;
    if (reply.has(field::packs)) importPurchasesFromOtherPhones(reply.list(field::packs));
    if (!compensations.empty()) onCompensationsReceived(compensations);
}

// The server has sent gifts that make up for a fault of the game. They go into the gift box, unless the player has
// moved to another device, which then gets them.
void ServerService::onCompensationsReceived(const std::vector<Compensation>& compensations) {
    auto* migration = DataMigrationService::getInstance();
    if (!migration->hasMigrationId()) {
        grantCompensations(compensations);
        return;
    }
    auto grantUnlessMoved = [this, compensations](std::optional<bool> hasMoved) {
        if (hasMoved == false) grantCompensations(compensations);  // without an answer, the next start asks again
    };
    requestConfirmMigrationProgress(migration->getMigrationId(), whileAlive(this, grantUnlessMoved));
}

// Puts gifts that make up for a fault of the game into the gift box. The server hears of them only when they are saved:
// until then, it sends them again.
void ServerService::grantCompensations(const std::vector<Compensation>& compensations) {
    std::vector<int> grantedIds;
    Transaction transaction;
    for (const auto& [id, itemCode, amount, message] : compensations) {
        const bool isGranted = game()->getCompensationSvc()->addItem(id, itemCode, amount, message);
        // A gift whose item this version of the app does not know is not granted. The server sends it again at each
        // login, until a newer version knows the item.
        if (isGranted) grantedIds.push_back(id);
    }
    transaction.commit(whileAlive(this, [this, grantedIds] { reportCompensationsReceived(grantedIds); }));
}

// Before a move to another device, the server is not told: the uploaded data may lack the gifts, and the new device has
// to get them, too.
void ServerService::reportCompensationsReceived(const std::vector<int>& ids) {
    auto* migration = DataMigrationService::getInstance();
    if (ids.empty() || migration->hasMigrationId()) return;
    // Backed up first, as the server does not send these gifts again.
    migration->backup();
    requestPartialComp(ids);
}

void ServerService::requestPartialComp(const std::vector<int>& ids) {
    ServerRequest request = post("/api/upcpt").user().token();
    request.obfuscated("data", ids);
    send(request, [this](const ServerReply& reply) { updateToken(reply); });
}

// Asks the server how many coins the player has. The reply also names the packs of coins that the player has bought on
// other phones. `stage`: where in the game this happens, for the server's statistics.
void ServerService::getCoinAmountInfo(StageId stage, OnCoinCounts done, Failed failed) {
    if (!hasId()) {
        requestGeneralActionLog(LogType::NoUserForCoins);
        failed(/*isRefused=*/true);
        return;
    }
    auto received = [this, done = std::move(done)](const ServerReply& reply, const std::string& requestToken) {
        const int paid = reply.decryptedNumber(field::paidCoins);
        const int free = reply.decryptedNumber(field::freeCoins);
        // The reply also has a new token for the player's next requests. It is not saved if another reply has brought a
        // newer one since this request was sent, with `requestToken`.
        storeCredentials(reply, requestToken);
        if (reply.has(field::packs)) importPurchasesFromOtherPhones(reply.list(field::packs));
        notify(done, paid, free);
    };
    requestUserData(stage, received, std::move(failed));
}
