// Spending and earning coins. The server keeps the counts, and tells the new ones with every answer.
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Service/ServerService.h"

void ServerService::requestConsumeCoin(int paid, int free, int itemCode, int amount, const ServerItems& yields,
                                       CoinCounts done) {
    ServerRequest request = post("/api/sp").user().token();
    request.obfuscated("psp", paid).obfuscated("fsp", free).raw("otd", itemCode).raw("am", amount);
    send(request.items("odl", yields), [done = std::move(done)](const ServerReply& reply) {
        int paid = reply.obfuscated("cn"), free = reply.obfuscated("fcn");
        updateToken(reply);
        if (done) done(paid, free);
    });
}

void ServerService::requestEarnFreeCoin(int amount, const std::string& type, FreeCoinCount done) {
    if (std::exchange(_isEarningCoins, true)) return;
    auto earned = [this, done = std::move(done)](const ServerReply& reply) {
        int free = reply.obfuscated("fcn");
        updateToken(reply);
        _isEarningCoins = false;
        if (done) done(free);
    };
    auto failed = [this] {
        _isEarningCoins = false;
        onFailedRequest();
    };
    send(post("/api/fc").user().token().platform().obfuscated("ac", amount).raw("type", type), earned, failed);
}

void ServerService::requestConvert(const ServerItems& items, FreeCoinCount done) {
    send(post("/api/scv").user().token().items("odl", items), [done = std::move(done)](const ServerReply& reply) {
        int free = reply.obfuscated("fcn");
        updateToken(reply);
        if (done) done(free);
    });
}
