// ServerService: moving the player's data to another device. The old device gets an id, which the player types on the
// new one.
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Service/Server/ServerService.h"

void ServerService::requestGenerateMigrationId(std::function<void(std::optional<std::string>)> done) {
    auto issued = [done](const ServerReply& reply) { done(reply.id("rd")); };
    send(post("/api/v2/migrate/rg").user().platform(), issued, [done](bool) { done({}); });
}

void ServerService::requestValidateMigrationId(const std::string& id, std::function<void(std::optional<bool>)> done) {
    auto validated = [done](const ServerReply& reply) { done(reply.truth("vd")); };
    send(get("/api/v2/migrate/vd").user().encrypted("erd", id), validated, [done](bool) { done({}); });
}

void ServerService::requestMigration(const std::string& sid, const std::string& id, const std::string& userId,
                                     std::function<void(std::optional<int>)> done) {
    ServerRequest request = post("/api/v2/migrate/mg").encrypted("erd", id).encoded("td", userId);
    auto answered = [done](const ServerReply& reply) { done(reply.number("msc")); };
    send(request.encoded("ipId", sid).platform(), answered, [done](bool) { done({}); });
}

void ServerService::requestConfirmMigrationProgress(const std::string& id,
                                                    std::function<void(std::optional<bool>)> done) {
    auto answered = [done](const ServerReply& reply) {
        reply.truth("rp");  // throws when the field is missing
        done(reply.truth("mg"));
    };
    send(get("/api/v2/migrate/ad").user().encrypted("erd", id), answered, [done](bool) { done({}); });
}
