#include "Service/CoinService.h"
#include "DataModel/DAO/Transaction.h"
#include "GameManager.h"
#include "Service/GachaService.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"

using namespace engine;

static ServerService* server() { return GameManager::getInstance()->getServerSvc(); }
static constexpr const char* countChanged = "EVENT_CUSTOM_UPDATE_COIN_COUNT";

template <class Done, class... Counts> void CoinService::tell(const Done& done, Counts... counts) {
    post(whileAlive(this, [=] {
        if (done) done(counts...);
        dispatchEvent(countChanged);
    }));
}

void CoinService::getCoinAmountFromServer(ServerService::StageId stage, ServerService::CoinCounts done) {
    server()->getCoinAmountInfo(stage, [this, done](int paid, int free) {
        _paid = paid, _free = free;
        tell(done, paid, free);
    });
}

void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, ServerService::CoinCounts done) {
    auto taken = [this, grant = purchase.grant, done](int paid, int free) {
        _paid = paid, _free = free;
        if (grant) {
            Transaction together;
            grant();
            together.commit();
        }
        tell(done, paid, free);
    };
    server()->requestConsumeCoin(paid, free, purchase.itemCode, purchase.amount, purchase.yields, taken);
}

void CoinService::earnGCoin(int amount, const std::string& type, ServerService::FreeCoinCount done) {
    server()->requestEarnFreeCoin(amount, type, [this, done](int free) { tell(done, _free = free); });
}

void CoinService::sellForGCoin(const ServerItems& items, ServerService::FreeCoinCount done) {
    server()->requestConvert(items, [this, done](int free) { tell(done, _free = free); });
}

void CoinService::earnPCoin(const VirtualCoinEntity& pack, std::function<void()> failed,
                            ServerService::Purchased done) {
    auto validated = [this, type = pack.type, done](int paid, bool hasCount) {
        if (hasCount) _paid = paid;
        post(whileAlive(this, [=] {
            dispatchEvent(countChanged);
            GameManager::getInstance()->getGachaSvc()->earnCoinBonusIfPossible(type);
            if (done) done(paid, hasCount);
        }));
    };
    server()->execPurchasing(pack, std::move(failed), validated);
}
