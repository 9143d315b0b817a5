// ServerService: moving the player's data to another device.
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Service/Server/ServerService.h"
#include "server/FieldNames.h"

static ServerService::Failed withoutAnswer(auto done) {
    return [done](bool) { done(std::nullopt); };
}

void ServerService::requestGenerateMigrationId(std::function<void(std::optional<std::string>)> done) {
    auto issued = [done](const ServerReply& reply) { done(reply.id(field::newCode)); };
    send(post("/api/v2/migrate/rg").user().platform(), issued, withoutAnswer(done));
}

void ServerService::requestValidateMigrationId(const std::string& id, std::function<void(std::optional<bool>)> done) {
    auto validated = [done](const ServerReply& reply) { done(reply.truth(field::isCodeValid)); };
    send(get("/api/v2/migrate/vd").user().encrypted(field::code, id), validated, withoutAnswer(done));
}

void ServerService::requestMigration(const std::string& sid, const std::string& migrationId, const std::string& userId,
                                     std::function<void(std::optional<int>)> done) {
    ServerRequest request = post("/api/v2/migrate/mg").encrypted(field::code, migrationId).encoded(field::user, userId);
    auto answered = [done](const ServerReply& reply) { done(reply.number(field::moveResult)); };
    send(request.encoded(field::typedSid, sid).platform(), answered, withoutAnswer(done));
}

// Asks whether the player has typed this id on another device, and so has moved there. Without an answer, `done` gets
// nullopt.
void ServerService::requestConfirmMigrationProgress(const std::string& id,
                                                    std::function<void(std::optional<bool>)> done) {
    auto answered = [done](const ServerReply& reply) {
        reply.require(field::reserved);  // its value means nothing, but a reply without it is broken
        done(reply.truth(field::hasMoved));
    };
    send(get("/api/v2/migrate/ad").user().encrypted(field::code, id), answered, withoutAnswer(done));
}
