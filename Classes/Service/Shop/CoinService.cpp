#include "Service/Shop/CoinService.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerUtil.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ShopService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include <algorithm>

using namespace engine;
using namespace PWUtils::StringUtil;
using Deal = PlayerCoinDealEntity;
using StageId = ServerService::StageId;
using CoinCounts = ServerService::CoinCounts;

// ---- What a deal brings ----

void CoinPurchase::grant() const {
    if (!draw.empty())
        gachas()->grant(draw);
    else if (itemCode == ItemCode::BattleRetry)
        dungeon()->grantRetry();
    else
        shop()->grant(itemCode, amount);
}

// Reports a coin purchase to analytics: its name and, for gachas and room items, also its number.
static void reportSpending(int itemCode, int amount) {
    auto report = [amount](const char* name) {
        CommonService::sendEvent("useCoin", fill(name, {std::to_string(amount)}));
    };
    auto reportForRoom = [&](const char* name) {
        report(name);
        CommonService::sendEvent("furniture", std::to_string(itemCode) + "-coin");
    };
    if (const Goods* goods = Goods::ofSale(itemCode))
        return goods->thing ? reportForRoom(goods->saleName) : report(goods->saleName);
    if (itemCode == ItemCode::MapTickets) return report("ticket-%d");
    if (itemCode == ItemCode::BattleRetry) return report("dungeonBattleRetry");
    if (itemCode >= ItemCode::StepGacha) return;  // a step's draw is reported by GachaService
    if (itemCode >= ItemCode::Room) return reportForRoom("roomAdd");
    if (itemCode >= ItemCode::RoomExtension) return reportForRoom("roomExtend");
    if (itemCode < ItemCode::FirstGacha) return;
    report("gacha");
    CommonService::sendEvent("gacha", std::to_string(itemCode));
}

// ---- The stored record of the open deal ----

static constexpr int theOneRow = 1;
static PlayerDAO<Deal>* notes() { return PlayerDAO<Deal>::getInstance(); }

// Takes one copy out of its room if all are in use: a sale whose answer was lost is settled later, and the spare copy
// may have been placed by then.
static void freeOneCopy(const MakeOverItemDTO& item) {
    if (item.type == MakeOverItemType::Poster) rooms()->releasePoster(item.poster.id);
    if (item.type != MakeOverItemType::Furniture) return;
    auto pieces =
        rowsWhere<PlayerFurnitureEntity>([&](auto& piece) { return piece.furniture_id == item.furniture.id; });
    if (!pieces.empty() && std::ranges::all_of(pieces, &PlayerFurnitureEntity::isInUse))
        rooms()->popFurniture(pieces.back());
}

// Applies a deal that the server has carried out. Returns false when it could not be stored; the next start tries
// again.
static bool finish(const Deal& deal) {
    const auto details = deal.details.empty() ? std::vector<int>() : split_int(deal.details, ",");
    Transaction together;
    if (notes()->deleteAll() != 0) return false;
    if (deal.kind == Deal::Purchase) {
        CoinPurchase{.itemCode = deal.item_code, .amount = deal.amount, .draw = details}.grant();
    } else if (deal.kind == Deal::Gifts) {
        game()->getGiftBoxSvc()->markGCoinsReceived(details);
    } else {
        auto sold = std::apply(ZutaUtils::DataUtil::getMOItem, ZutaUtils::ServerUtil::getThing(deal.item_code));
        freeOneCopy(sold);
        rooms()->sellMakeOverItem(sold);
    }
    if (together.commit() != 0) return false;
    if (deal.kind == Deal::Purchase) reportSpending(deal.item_code, deal.amount);
    return true;
}

static bool isCarriedOut(const Deal& deal, std::int64_t paid, std::int64_t free) {
    return paid - deal.paid_before == deal.paid_change && free - deal.free_before == deal.free_change;
}

// Whether two deals look the same to the player; what a draw gave is not compared.
static bool isSameWish(const Deal& one, const Deal& other) {
    return one.kind == other.kind && one.item_code == other.item_code && one.amount == other.amount &&
           one.paid_change + one.free_change == other.paid_change + other.free_change;
}

// ---- The counts ----

void CoinService::setCounts(int paid, int free) {
    _paid = paid;
    _free = free;
    _countedAt = api()->getCoinChanges();
}

bool CoinService::areCountsSure() const { return isCoinCountCached() && _countedAt == api()->getCoinChanges(); }

void CoinService::tell(const CoinCounts& done) {
    post(whileAlive(this, [done, paid = _paid, free = _free] {
        if (done) done(paid, free);
        dispatchEvent(GameEvent::updateCoinCount);
    }));
}

// Requests the coin counts, and uses them to decide whether the open deal is finished or dropped.
void CoinService::settle(StageId stage, Settled settled, ServerService::Failed failed) {
    auto counted = [this, settled, failed](int paid, int free) {
        auto open = rowById<Deal>(theOneRow);
        if (open && game()->getIsPreventingSave()) return failed();  // the goods could not be saved now
        setCounts(paid, free);
        const bool isFinished = open && isCarriedOut(*open, paid, free) && finish(*open);
        if (open && !isFinished) notes()->deleteAll();
        settled(isFinished ? open : std::nullopt);
    };
    api()->getCoinAmountInfo(stage, counted, failed);
}

void CoinService::getCoinAmountFromServer(StageId stage, CoinCounts done) {
    settle(
        stage, [this, done](auto&) { tell(done); }, ServerService::onFailedRequest);
}

CoinShares CoinService::getShares(int price, bool isPaidOnly) const {
    int free = isPaidOnly ? 0 : std::min(price, _free);
    int paid = price - free;
    return {paid, free, std::max(paid - _paid, 0)};
}

// ---- The steps of a deal ----

void CoinService::begin(const Deal& deal, const Request& request, const CoinCounts& done) {
    if (std::exchange(_isDealing, true)) return;
    if (areCountsSure()) return send(deal, request, done);
    // If an earlier deal turns out to have succeeded, this one was either a retry of it or made without knowing of it.
    auto settled = [=, this](const std::optional<Deal>& finished) {
        if (!finished) return send(deal, request, done);
        isSameWish(*finished, deal) ? succeed(done) : fail();
    };
    settle(StageId::Shop, settled, [this] { fail(); });
}

void CoinService::send(Deal deal, const Request& request, const CoinCounts& done) {
    deal.id = theOneRow;
    deal.paid_before = _paid;
    deal.free_before = _free;
    if (notes()->addRecord(deal) != 0) return fail();
    auto answered = [=, this](int paid, int free) {
        setCounts(paid, free);
        finish(deal) ? succeed(done) : fail();
    };
    auto unanswered = [=, this] {
        auto settled = [=, this](auto&) {
            isCarriedOut(deal, _paid, _free) && db::isSaving() ? succeed(done) : fail();
        };
        settle(StageId::Shop, settled, [this] { fail(); });
    };
    request(answered, unanswered);
}

void CoinService::succeed(const CoinCounts& done) {
    _isDealing = false;
    tell(done);
}

void CoinService::fail() {
    _isDealing = false;
    if (areCountsSure()) tell();
    db::isSaving() ? ServerService::onFailedRequest() : ServerService::releaseInput();  // else the error popup shows
}

// ---- The deals ----

void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, CoinCounts done) {
    const Deal deal{.kind = Deal::Purchase,
                    .item_code = purchase.itemCode,
                    .amount = purchase.amount,
                    .details = join_int(purchase.draw, ","),
                    .paid_change = -paid,
                    .free_change = -free};
    auto request = [=](auto answered, auto failed) {
        api()->requestConsumeCoin(paid, free, purchase.itemCode, purchase.amount, purchase.yields, answered, failed);
    };
    begin(deal, request, done);
}

void CoinService::earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds) {
    auto request = [=, this](auto answered, auto failed) {
        api()->requestEarnFreeCoin(amount, type, std::bind_front(answered, _paid), failed);
    };
    begin({.kind = Deal::Gifts, .details = join_int(giftIds, ","), .free_change = amount}, request, {});
}

void CoinService::sellForGCoin(int itemCode, int coins, ServerService::FreeCoinCount done) {
    auto request = [=, this](auto answered, auto failed) {
        api()->requestConvert({{itemCode, 1, coins}}, std::bind_front(answered, _paid), failed);
    };
    begin({.kind = Deal::Sale, .item_code = itemCode, .free_change = coins}, request, [done](int, int free) {
        if (done) done(free);
    });
}

// ---- Receipts: they also change a count, so an open deal has to be settled first ----

void CoinService::afterOpenDeal(std::function<void()> next) {
    if (_isDealing) return;
    if (!rowById<Deal>(theOneRow)) return next();
    getCoinAmountFromServer(StageId::Shop, [next](int, int) { next(); });
}

void CoinService::finishOpenDeals(std::function<void()> done) {
    afterOpenDeal([done] { api()->retryValidatingReceipt(done); });
}

void CoinService::earnPCoin(const VirtualCoinEntity& pack, std::function<void()> failed,
                            ServerService::Purchased done) {
    auto validated = [this, done](int paid, bool hasCount) {
        if (hasCount) _paid = paid;
        post(whileAlive(this, [=] {
            dispatchEvent(GameEvent::updateCoinCount);
            if (done) done(paid, hasCount);
        }));
    };
    auto unsold = whileAlive(this, [this, failed] {
        // After an older receipt.
        if (isCoinCountCached() && !areCountsSure()) getCoinAmountFromServer(StageId::Shop, {});
        if (failed) failed();
    });
    afterOpenDeal([=] { api()->execPurchasing(pack, unsold, validated); });
}
