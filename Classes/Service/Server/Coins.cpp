// ServerService: spending and earning coins. The server keeps the counts and returns the new ones with every answer.
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Service/Server/ServerService.h"

void ServerService::sendCoinChange(const ServerRequest& request, Succeeded succeeded, Failed failed) {
    const unsigned change = ++_coinChanges;
    _changesUnderWay.insert(change);
    auto answered = [=, this](const ServerReply& reply) {
        _changesUnderWay.erase(change);
        succeeded(reply);
    };
    send(request, answered, [=, this] {
        _changesUnderWay.erase(change);
        failed();
    });
}

void ServerService::requestConsumeCoin(int paid, int free, int itemCode, int amount, const ServerItems& yields,
                                       CoinCounts done, Failed failed) {
    ServerRequest request = post("/api/sp").user().token();
    request.obfuscated("psp", paid).obfuscated("fsp", free).raw("otd", itemCode).raw("am", amount);
    auto spent = [done = std::move(done)](const ServerReply& reply) {
        int paid = reply.count("cn"), free = reply.count("fcn");
        updateToken(reply);
        if (done) done(paid, free);
    };
    sendCoinChange(request.items("odl", yields), spent, std::move(failed));
}

void ServerService::requestEarnFreeCoin(int amount, const std::string& type, FreeCoinCount done, Failed failed) {
    if (std::exchange(_isEarningCoins, true)) return;
    auto earned = [this, done = std::move(done)](const ServerReply& reply) {
        int free = reply.count("fcn");
        updateToken(reply);
        _isEarningCoins = false;
        if (done) done(free);
    };
    auto unearned = [this, failed] {
        _isEarningCoins = false;
        failed();
    };
    sendCoinChange(post("/api/fc").user().token().platform().obfuscated("ac", amount).raw("type", type), earned,
                   unearned);
}

void ServerService::requestConvert(const ServerItems& items, FreeCoinCount done, Failed failed) {
    auto converted = [done = std::move(done)](const ServerReply& reply) {
        int free = reply.count("fcn");
        updateToken(reply);
        if (done) done(free);
    };
    sendCoinChange(post("/api/scv").user().token().items("odl", items), converted, std::move(failed));
}
