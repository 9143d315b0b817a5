#include "Service/Server/ServerService.h"
#include "ApiCenter.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/Game/WordParamEntity.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Settings.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/platform/System.h"
#include "engine/scene/Touch.h"
#include "server/FieldNames.h"

using namespace engine;

const PlayerPurchaseEntity& ServerService::credentials() {
    if (!_credentials) _credentials = rowOrBlank<PlayerPurchaseEntity>(1);
    return *_credentials;
}

// Saves what the server has given the player: the `user_id` and the token for requests, and the `sid`, which the player
// sees and can tell the support team.
void ServerService::store(const PlayerPurchaseEntity& received) {
    // backup() knows the backup's owner by the sid, and never replaces the backup of another player. So when the same
    // player gets a new sid, the backup has to get it, too.
    const PlayerPurchaseEntity& before = credentials();
    const bool isSamePlayer = before.user_id == received.user_id;
    if (isSamePlayer) DataMigrationService::getInstance()->changeBackupOwner(before.sid, received.sid);
    _credentials = received;
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->put(received);
}

ServerRequest ServerService::get(const char* path) { return {ServerRequest::Method::Get, path, credentials()}; }
ServerRequest ServerService::post(const char* path) { return {ServerRequest::Method::Post, path, credentials()}; }

// Sends a request to the game's server. `succeeded` gets the reply. If there is none, or the server refuses the
// request, the reason is logged, and `failed` called.
void ServerService::send(const ServerRequest& request, Succeeded succeeded, Failed failed) {
    const std::string url = "https://" + settings().apiHost + request.path;
    // Called if the server does not answer, refuses the request, or sends a reply that cannot be read. Only after a
    // refusal is it certain that the server has not carried out the request: then `isRefused` is true.
    auto logAndFail = [path = request.path, failed](const std::string& why, bool isRefused) {
        logWarning("%s: %s", path.c_str(), why.c_str());
        failed(isRefused);
    };
    auto answered = [=, this](HttpRequest&, const HttpResponse& response) {
        onResponse(response, succeeded, logAndFail);
    };
    if (request.method == ServerRequest::Method::Get)
        ApiCenter::getData(url + "?" + request.fields(), whileAlive(this, answered));
    else
        ApiCenter::postData(ApiCenter::ContentType::Form, url, request.fields(), whileAlive(this, answered));
}

void ServerService::onResponse(const HttpResponse& response, const Succeeded& succeeded, const Unusable& unusable) try {
    ServerReply reply(response);
    engine::post(whileAlive(this, [=, this] { onReply(reply, succeeded, unusable); }));
} catch (const ServerReply::Failure& failure) { unusable(failure.what(), failure.isRefused); }

void ServerService::onReply(ServerReply reply, const Succeeded& succeeded, const Unusable& unusable) try {
    reply.setCurrentToken(credentials().token);
    succeeded(reply);
} catch (const ServerReply::Failure& failure) { unusable(failure.what(), failure.isRefused); }

void ServerService::onFailedRequest() {
    enableInput();
    showMessageBox(game()->getWordParam().server_error_text, "");
}

// Despite its name, this only sends an event. The screen then shows an alert if the player has moved to another phone.
void ServerService::enableInput() {
    engine::post([] { dispatchEvent(GameEvent::serverOnFailedRequest); });
}

void ServerService::updateToken(const ServerReply& reply) {
    if (!reply.has(field::token) || credentials().user_id.empty()) return;
    PlayerPurchaseEntity updated = credentials();
    updated.token = reply.decrypted(field::token);
    const bool isNew = updated.token != credentials().token;
    if (isNew) store(updated);
}
