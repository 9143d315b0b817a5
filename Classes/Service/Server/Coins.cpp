// ServerService: requests that spend or earn coins. Each answer has the new counts.
#include "Service/Server/ServerReply.h"
#include "Service/Server/ServerRequest.h"
#include "Service/Server/ServerService.h"
#include "server/FieldNames.h"

// Asks the server to take the price of a purchase: `paid` coins, which the player has bought, and `free` ones. The
// player gets `amount` of the goods with the number `itemCode`.
void ServerService::requestConsumeCoin(int paid, int free, int itemCode, int amount, const ServerItems& yields,
                                       OnCoinCounts done, Failed failed) {
    ServerRequest request = post("/api/sp").user().token();
    // The server expects each of these fields in a form of its own.
    request.obfuscated(field::paidPrice, paid)
        .obfuscated(field::freePrice, free)
        .raw(field::bought, itemCode)
        .raw(field::amount, amount)
        .items(field::things, yields);  // only for a gacha: the drawn items, for the server's records
    auto spent = [this, done = std::move(done)](const ServerReply& reply) {
        const int newPaid = reply.decryptedNumber(field::paidCoins);
        const int newFree = reply.decryptedNumber(field::freeCoins);
        updateToken(reply);
        engine::notify(done, newPaid, newFree);
    };
    send(request, spent, std::move(failed));
}

ServerService::Succeeded ServerService::readFreeCount(OnFreeCoinCount done) {
    return [this, done = std::move(done)](const ServerReply& reply) {
        int free = reply.decryptedNumber(field::freeCoins);
        updateToken(reply);
        engine::notify(done, free);
    };
}

void ServerService::requestEarnFreeCoin(int amount, const std::string& type, OnFreeCoinCount done, Failed failed) {
    send(post("/api/fc").user().token().platform().obfuscated(field::newCoins, amount).raw("type", type),
         readFreeCount(done), std::move(failed));
}

void ServerService::requestConvert(const ServerItems& items, OnFreeCoinCount done, Failed failed) {
    send(post("/api/scv").user().token().items(field::things, items), readFreeCount(done), std::move(failed));
}
