#include "Service/Shop/CoinService.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerService.h"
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

// ---- What a deal brings ----

void CoinPurchase::grant() const {
    if (!draw.empty())
        gachas()->grant(draw, coinType);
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

// Applies a deal that the server has carried out. Returns false when it cannot be stored; the next start tries again.
// While the party walks, the goods and the end of the note wait together with the walk.
static bool finish(const Deal& deal) {
    Transaction together;
    if (notes()->deleteAll() != 0) return false;
    if (deal.kind == Deal::Purchase) {
        CoinPurchase{.itemCode = deal.item_code,
                     .amount = deal.amount,
                     .draw = deal.details,
                     .coinType = deal.paid_change != 0 ? CoinType::Paid : CoinType::Free}
            .grant();
    } else if (deal.kind == Deal::Gifts) {
        game()->getGiftBoxSvc()->markGCoinsReceived(split_int(deal.details, ","));
    } else {
        auto sold = std::apply(ZutaUtils::DataUtil::getMOItem, ZutaUtils::ServerUtil::getThing(deal.item_code));
        freeOneCopy(sold);
        rooms()->sellMakeOverItem(sold);
    }
    together.commit();
    if (!db::isSaving()) return false;
    if (deal.kind == Deal::Purchase) reportSpending(deal.item_code, deal.amount);
    return true;
}

static bool isCarriedOut(const Deal& deal, int paid, int free) {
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
    _isSure = true;
}

void CoinService::tell(const CoinCounts& done) {
    post(whileAlive(this, [done, paid = _paid, free = _free] {
        if (done) done(paid, free);
        dispatchEvent(GameEvent::updateCoinCount);
    }));
}

void CoinService::getCoinAmountFromServer(StageId stage, CoinCounts done) {
    settle(stage, [this, done](auto&) { tell(done); });
}

CoinShares CoinService::getShares(int price, bool isPaidOnly) const {
    int free = isPaidOnly ? 0 : std::min(price, _free);
    int paid = price - free;
    return {paid, free, std::max(paid - _paid, 0)};
}

// ---- One step at a time ----

// Calls `settled` when the counts are sure and no deal is open. Who comes during another step waits for its end.
void CoinService::settle(StageId stage, Settled settled) {
    _waiting.push_back(std::move(settled));
    if (_step == Step::None) count(stage);
}

// The counts also tell whether the open deal was carried out.
void CoinService::count(StageId stage) {
    _step = Step::Counting;
    auto counted = [this](int paid, int free) {
        auto open = rowById<Deal>(theOneRow);
        setCounts(paid, free);
        const bool isFinished = open && isCarriedOut(*open, paid, free) && finish(*open);
        if (open && !isFinished) notes()->deleteAll();
        end(isFinished ? open : std::nullopt);
    };
    api()->getCoinAmountInfo(stage, counted, [this] { fail(); });
}

void CoinService::end(const std::optional<Deal>& finished) {
    _step = Step::None;
    if (!_isSure && !_waiting.empty()) return count(StageId::Shop);
    for (const Settled& settled : std::exchange(_waiting, {})) settled(finished);
}

void CoinService::fail() {
    _step = Step::None;
    if (!_isSure) clearCoinCountCache();  // a change was lost, so the next screen or return has to count again
    _waiting.clear();
    refuse();
}

void CoinService::refuse() {
    db::isSaving() ? ServerService::onFailedRequest() : ServerService::releaseInput();  // else the error popup shows
}

// ---- The course of a deal ----

void CoinService::begin(const Deal& deal, const Request& request, const CoinCounts& done) {
    if (areCountsSure()) return send(deal, request, done);
    // If an earlier deal turns out to have succeeded, this one was either a retry of it or made without knowing of it.
    settle(StageId::Shop, [=, this](const std::optional<Deal>& finished) {
        if (!finished) return begin(deal, request, done);
        tell(isSameWish(*finished, deal) ? done : nullptr);
        if (!isSameWish(*finished, deal)) refuse();
    });
}

void CoinService::send(Deal deal, const Request& request, const CoinCounts& done) {
    deal.id = theOneRow;
    deal.paid_before = _paid;
    deal.free_before = _free;
    if (notes()->addRecord(deal) != 0) return refuse();
    _step = Step::Changing;
    _isSure = false;
    auto answered = [=, this](int paid, int free) {
        setCounts(paid, free);
        const bool isFinished = finish(deal);
        isFinished ? tell(done) : refuse();
        end(isFinished ? std::optional(deal) : std::nullopt);
    };
    auto unanswered = [=, this] {
        _waiting.push_back([=, this](const std::optional<Deal>& finished) {
            tell(finished ? done : nullptr);
            if (!finished) refuse();
        });
        count(StageId::Shop);
    };
    request(answered, unanswered);
}

// ---- The deals ----

void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, CoinCounts done) {
    const Deal deal{.kind = Deal::Purchase,
                    .item_code = purchase.itemCode,
                    .amount = purchase.amount,
                    .details = purchase.draw,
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

void CoinService::sellForGCoin(int itemCode, int coins, FreeCoinCount done) {
    auto request = [=, this](auto answered, auto failed) {
        api()->requestConvert({{itemCode, 1, coins}}, std::bind_front(answered, _paid), failed);
    };
    begin({.kind = Deal::Sale, .item_code = itemCode, .free_change = coins}, request, [done](int, int free) {
        if (done) done(free);
    });
}

// ---- Packs from the store ----

void CoinService::earnPCoin(const VirtualCoinEntity& pack, std::function<void()> failed, PaidCoinCount done) {
    api()->execPurchasing(pack, failed, done);
}

// A receipt needs no record like a deal's, since the server takes it only once. But it changes a count too.
void CoinService::redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack,
                         PaidCoinCount done) {
    if (_step != Step::None || (rowById<Deal>(theOneRow) && db::isSaving()))
        return settle(StageId::Shop, [=, this](auto&) { redeem(receipt, pack, done); });
    _step = Step::Changing;
    const bool wereSure = std::exchange(_isSure, false);
    auto accepted = [=, this](int paid, bool hasCount) {
        if (hasCount) _paid = paid;
        _isSure = wereSure && hasCount;
        tell([=](int, int) { notify(done, paid, hasCount); });
        end({});
    };
    api()->requestPurchaseCoin(receipt, pack, accepted, [this] { fail(); });
}

void CoinService::finishOpenDeals(std::function<void()> done) {
    auto sendReceipts = [done](auto&&...) { api()->retryValidatingReceipt(done); };
    rowById<Deal>(theOneRow) ? settle(StageId::Launch, sendReceipts) : sendReceipts();
}
