#include "Service/CoinService.h"
#include "DataModel/DAO/Transaction.h"
#include "GameManager.h"
#include "Service/CommonService.h"
#include "Service/GachaService.h"
#include "Utils/StringUtil.h"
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

CoinShares CoinService::getShares(int price, bool isPaidOnly) const {
    int free = isPaidOnly ? 0 : std::min(price, _free);
    int paid = price - free;
    return {paid, free, std::max(paid - _paid, 0)};
}

// What analytics hear when coins buy something: a name with the amount, and for some a category with the item's number.
static void reportSpending(int itemCode, int amount) {
    static constexpr struct {
        int first, last;
        const char *name, *category = nullptr, *item = nullptr;
    } reports[] = {
        {ItemCode::MapTickets, ItemCode::MapTickets, "ticket-%d"},
        {5, ItemCode::Furniture - 1, "gacha", "gacha", "%d"},
        {ItemCode::Furniture, ItemCode::Bg - 1, "furniture", "furniture", "%d-coin"},
        {ItemCode::Bg, ItemCode::Poster - 1, "bg", "furniture", "%d-coin"},
        {ItemCode::Poster, ItemCode::RoomExtension - 1, "poster", "furniture", "%d-coin"},
        {ItemCode::RoomExtension, ItemCode::Room - 1, "roomExtend", "furniture", "%d-coin"},
        {ItemCode::Room, ItemCode::Room + 99'999, "roomAdd", "furniture", "%d-coin"},
        {ItemCode::GoldDice, ItemCode::GoldDice, "goldDice-%d"},
        {ItemCode::SilverDice, ItemCode::SilverDice, "silverDice-%d"},
        {ItemCode::UltraFeverTicket, ItemCode::UltraFeverTicket, "ultraFeverTicket-%d"},
        {ItemCode::Ticket, ItemCode::Ticket, "ticketAtShop-%d"},
        {ItemCode::Money, ItemCode::Money, "moneyAtShop-%d"},
        {ItemCode::DoubleDice, ItemCode::DoubleDice, "doubleDice-%d"},
        {ItemCode::BattleRetry, ItemCode::BattleRetry, "dungeonBattleRetry"},
        {ItemCode::Oden, ItemCode::Oden, "oden-%d"},
    };
    using PWUtils::StringUtil::fill;
    for (auto& report : reports) {
        if (itemCode < report.first || itemCode > report.last) continue;
        CommonService::sendEvent("useCoin", fill(report.name, {std::to_string(amount)}));
        if (report.category) CommonService::sendEvent(report.category, fill(report.item, {std::to_string(itemCode)}));
    }
}

void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, ServerService::CoinCounts done) {
    auto taken = [this, purchase, done](int paid, int free) {
        _paid = paid, _free = free;
        if (purchase.grant) {
            Transaction together;
            purchase.grant();
            together.commit();
        }
        reportSpending(purchase.itemCode, purchase.amount);
        tell(done, paid, free);
    };
    server()->requestConsumeCoin(paid, free, purchase.itemCode, purchase.amount, purchase.yields, taken);
}

// What brought the coins is gone together with the server's yes, or quick fingers could hand it in twice.
void CoinService::settle(const ServerService::FreeCoinCount& done, int free) {
    _free = free;
    if (done) done(free);
    tell(ServerService::FreeCoinCount(), free);
}

void CoinService::earnGCoin(int amount, const std::string& type, ServerService::FreeCoinCount done) {
    server()->requestEarnFreeCoin(amount, type, [this, done](int free) { settle(done, free); });
}

void CoinService::sellForGCoin(const ServerItems& items, ServerService::FreeCoinCount done) {
    server()->requestConvert(items, [this, done](int free) { settle(done, free); });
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
