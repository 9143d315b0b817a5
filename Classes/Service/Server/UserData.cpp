// ServerService: the player's credentials at the server, and the compensations that it holds for the player.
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

std::optional<bool> ServerService::hasInitialzedUserData() {
    int rows = PlayerDAO<PlayerPurchaseEntity>::getInstance()->countAlldata();
    if (rows != -1) return rows > 0;
    requestGeneralActionLog(LogType::UserTableUnreadable);
    constexpr int userTableUnreadable = 1;
    dispatchEvent(GameEvent::showErrorPopup, userTableUnreadable);
    return {};
}

void ServerService::initUserData() {
    auto isKnown = hasInitialzedUserData();
    if (!isKnown || (!*isKnown && common()->isMainTutorialFinished())) return;
    requestUserData(*isKnown ? StageId::Launch : StageId::FirstLaunch, LogType::NoUserAtLaunch,
                    [this](const ServerReply& reply) { onLaunchGetUserData(reply, {}); });
}

void ServerService::resume(std::function<void()> whenBanned) {
    NativeExt::InAppPurchaseBridge::askForPurchases();
    requestUserData(StageId::Resume, LogType::NoUserAtResume,
                    [this, whenBanned](const ServerReply& reply) { onLaunchGetUserData(reply, whenBanned); });
}

void ServerService::requestUserData(StageId stage, LogType withoutUser, Succeeded succeeded, Failed failed) {
    ServerRequest request = get("/api/gtu");
    if (stage != StageId::FirstLaunch) {
        if (credentials().user_id.empty()) {
            requestGeneralActionLog(withoutUser);
            return failed(true);
        }
        request.user();
    }
    request.raw(field::stage, static_cast<int>(stage))
        .raw(field::version, player().app_ver)
        .encoded(field::userAgent, NativeExt::CommonNativeBridge::getUserAgent());
    // A deal may end while this is under way. Then its token is newer than the one in this answer.
    auto told = [this, succeeded = std::move(succeeded), asked = credentials().token](const ServerReply& reply) {
        const std::string newest = credentials().token;
        succeeded(reply);
        if (newest != asked) setToken(newest);
    };
    send(request, told, std::move(failed));
}

static PlayerPurchaseEntity readCredentials(const ServerReply& reply) {
    PlayerPurchaseEntity credentials;
    credentials.user_id = reply.id(field::user);
    credentials.token = reply.decrypted(field::token);
    credentials.sid = reply.text(field::sid);
    return credentials;
}

struct ServerService::Compensation {
    int id, itemCode, amount;
    std::string message;
};

std::vector<ServerService::Compensation> ServerService::readCompensations(const ServerReply& reply) {
    std::vector<Compensation> compensations;
    for (const ServerReply& entry : reply.list(field::gifts))
        compensations.push_back({entry.obfuscated(field::giftId), entry.obfuscated(field::item),
                                 entry.obfuscated(field::amount), entry.text(field::message)});
    return compensations;
}

void ServerService::onLaunchGetUserData(const ServerReply& reply, const std::function<void()>& whenBanned) {
    if (reply.has(field::isBanned) && reply.number(field::isBanned) == 1) {
        _isBanned = true;
        notify(whenBanned);
        return;
    }
    const auto compensations = readCompensations(reply);  // first, since an unreadable reply must change nothing
    store(readCredentials(reply));
    _isBanned = false;
    if (reply.has(field::packs)) completePacks(reply.list(field::packs));
    if (compensations.empty()) return;

    auto* migration = DataMigrationService::getInstance();
    if (!migration->hasMigrationId()) {
        grantCompensations(compensations);
        return;
    }
    // A player who has moved gets them on the other device. Without an answer they wait for the next start.
    auto grantUnlessMoved = [this, compensations](std::optional<bool> hasMoved) {
        if (hasMoved == false) grantCompensations(compensations);
    };
    requestConfirmMigrationProgress(migration->getMigrationId(), whileAlive(this, grantUnlessMoved));
}

// Then tells the server, which sends them again otherwise. As long as a save waits to be moved to another device, the
// server is not told, since that save may lack them.
void ServerService::grantCompensations(const std::vector<Compensation>& compensations) {
    std::vector<int> grantedIds;
    Transaction together;
    for (const auto& [id, itemCode, amount, message] : compensations)
        if (game()->getCompensationSvc()->addItem(id, itemCode, amount, message)) grantedIds.push_back(id);
    together.commit(whileAlive(this, [this, grantedIds] {
        auto* migration = DataMigrationService::getInstance();
        if (grantedIds.empty() || migration->hasMigrationId()) return;
        migration->backup();  // the server is about to forget what an older one lacks
        requestPartialComp(grantedIds);
    }));
}

void ServerService::requestPartialComp(const std::vector<int>& ids) {
    ServerRequest request = post("/api/upcpt").user().token();
    request.obfuscated("data", ids);
    send(request, [this](const ServerReply& reply) { updateToken(reply); });
}

void ServerService::getCoinAmountInfo(StageId stage, CoinCounts done, Failed failed) {
    auto told = [this, done = std::move(done)](const ServerReply& reply) {
        int paid = reply.obfuscated(field::paidCoins), free = reply.obfuscated(field::freeCoins);
        store(readCredentials(reply));
        if (reply.has(field::packs)) completePacks(reply.list(field::packs));
        notify(done, paid, free);
    };
    requestUserData(stage, LogType::NoUserForCoins, told, std::move(failed));
}
