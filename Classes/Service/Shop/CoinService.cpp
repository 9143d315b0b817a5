#include "Service/Shop/CoinService.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerPurchaseEntity.h"
#include "DataModel/Shop/PlayerPurchaseReceiptEntity.h"
#include "GameEvents.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerService.h"
#include "Service/Server/ServerUtil.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ShopService.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Events.h"
#include "engine/base/Frame.h"
#include <algorithm>
#include <map>
#include <optional>
#include <ranges>
#include <tuple>

using namespace engine;
using namespace PWUtils::StringUtil;
using PWUtils::TimeUtil::getNow;
using Deal = PlayerCoinDealEntity;
using Counts = std::pair<int, int>;  // of paid and free coins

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
    if (ItemCode::isRoom(itemCode)) return reportForRoom("roomAdd");
    if (ItemCode::isRoomExtension(itemCode)) return reportForRoom("roomExtend");
    if (itemCode < ItemCode::FirstGacha || itemCode >= ItemCode::RoomExtension) return;  // GachaService reports steps
    report("gacha");
    CommonService::sendEvent("gacha", std::to_string(itemCode));
}

// ---- The records of open deals ----

static PlayerDAO<Deal>* dealRecords() { return PlayerDAO<Deal>::getInstance(); }

static int nextId() {
    const auto open = allRows<Deal>();
    return open.empty() ? 1 : open.back().id + 1;
}

static int forget(const Deal& deal) { return dealRecords()->deleteBySentence("id = ?", {std::to_string(deal.id)}); }

void CoinService::addExpectedChange(int paid, int free) {
    _expected.first += paid;
    _expected.second += free;
    dealRecords()->updateBySentence("paid_before = paid_before + ?, free_before = free_before + ?", "1",
                                    {std::to_string(paid), std::to_string(free)});
}

// From now on, compares open deals with these counts: a slow server may carry them out within a day.
static void rebaseOpenDeals(const Counts& counts) {
    constexpr std::int64_t day = 86'400;
    const std::int64_t now = getNow();
    for (Deal deal : allRows<Deal>()) {
        if (std::abs(now - deal.asked_at) >= day) {
            forget(deal);
            continue;
        }
        std::tie(deal.paid_before, deal.free_before) = counts;
        dealRecords()->updateData(deal);
    }
}

// The open deals that together explain the change from the last counts; nullopt when none do. Of deals with the same
// price it takes the latest, since an older request was probably lost. A pack whose receipt got no answer may be part
// of the change.
static std::optional<std::vector<Deal>> findCarriedOut(const Counts& last, const Counts& now) {
    constexpr int mostAtOnce = 8;
    const auto open = allRows<Deal>();
    std::map<Counts, std::vector<Deal>> outcomes{{last, {}}};
    for (const Deal& deal : open | std::views::reverse | std::views::take(mostAtOnce))
        for (auto [counts, deals] : std::map(outcomes)) {
            deals.push_back(deal);
            outcomes.try_emplace({counts.first + deal.paid_change, counts.second + deal.free_change}, deals);
        }
    for (const auto& receipt : allRows<PlayerPurchaseReceiptEntity>())
        if (auto pack = PurchaseService::getPurchaseInfo(receipt))
            for (auto& [counts, deals] : std::map(outcomes))
                outcomes.try_emplace({counts.first + pack->getCoins(), counts.second}, deals);
    auto outcome = outcomes.find(now);
    return outcome == outcomes.end() ? std::nullopt : std::optional(outcome->second);
}

// Takes one copy out of its room if all are in use: a sale whose answer was lost is settled later, and the spare copy
// may have been placed by then.
static void freeOneCopy(const MakeOverItemDTO& item) {
    if (item.type == MakeOverItemType::Poster) rooms()->releasePoster(item.poster.id);
    if (item.type == MakeOverItemType::Bg && rooms()->getUnsedCount(item) < 1) {
        for (const auto& [id, room] : game()->_playerRoomList.rows())
            if (room.bg_id == item.bg.id) return rooms()->changeBg(id, RoomService::firstWallpaper);
    }
    if (item.type != MakeOverItemType::Furniture) return;
    auto pieces =
        rowsWhere<PlayerFurnitureEntity>([&](auto& piece) { return piece.furniture_id == item.furniture.id; });
    if (!pieces.empty() && std::ranges::all_of(pieces, &PlayerFurnitureEntity::isInUse))
        rooms()->popFurniture(pieces.back());
}

// Refunds a player who paid twice for a thing sold once, since the first payment seemed to fail. Only the server can
// add coins, so they come as a gift.
static void giveBack(const Deal& deal) {
    CommonItemEntity coins;
    coins.item_type = GoodsCode::coin;
    coins.param = -deal.paid_change - deal.free_change;
    game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Compensation, coins, "二重のお支払い分をお返しします。");
}

// Applies a deal that the server has carried out. Returns false when it cannot be stored; the next start tries again.
// During a turn on the board, all of it is stored with the turn.
static bool finish(const Deal& deal) {
    Transaction together;
    if (forget(deal) != 0) return false;
    coins()->addExpectedChange(deal.paid_change, deal.free_change);
    if (deal.kind == Deal::Purchase && deal.details.empty() && shop()->isOwned(deal.item_code)) {
        giveBack(deal);
    } else if (deal.kind == Deal::Purchase) {
        CoinPurchase{.itemCode = deal.item_code,
                     .amount = deal.amount,
                     .draw = deal.details,
                     .coinType = deal.paid_change != 0 ? CoinType::Paid : CoinType::Free}
            .grant();
    } else if (deal.kind == Deal::Gifts) {
        game()->getGiftBoxSvc()->markGCoinsReceived(split_int(deal.details, ","));
    } else {
        auto sold = std::apply(ZutaUtils::DataUtil::getMOItem, ZutaUtils::ServerUtil::getThing(deal.item_code));
        // Keeps the last copy: after a sale that only seemed to fail, the player may have repeated it.
        if (rooms()->getTotalCount(sold) > 1) {
            freeOneCopy(sold);
            rooms()->sellMakeOverItem(sold);
        }
    }
    together.commit();
    if (!db::isSaving()) return false;
    if (deal.kind == Deal::Purchase) reportSpending(deal.item_code, deal.amount);
    return true;
}

// Whether two deals look the same to the player; what a draw gave is not compared.
static bool isSameWish(const Deal& one, const Deal& other) {
    return one.kind == other.kind && one.item_code == other.item_code && one.amount == other.amount &&
           one.paid_change + one.free_change == other.paid_change + other.free_change &&
           (one.kind != Deal::Gifts || one.details == other.details);
}

// ---- The counts ----

void CoinService::setCounts(int paid, int free) {
    _paid = paid;
    _free = free;
    _isCached = _isSure = true;
}

void CoinService::tell(const Answered& done, Outcome outcome) {
    post(whileAlive(this, [done, outcome] {
        notify(done, outcome);
        dispatchEvent(GameEvent::updateCoinCount);
    }));
}

void CoinService::getCoinAmountFromServer(StageId stage, Answered done) {
    settle(stage, done, [this, done](auto&) { tell(done); });
}

CoinShares CoinService::getShares(int price, bool isPaidOnly) const {
    int free = isPaidOnly ? 0 : std::min(price, getGCoinCount());
    int paid = price - free;
    // A debt has to be paid off, too.
    return {paid, free, paid > 0 ? std::max(paid - _paid, 0) : 0};
}

// ---- One step at a time ----

// Calls `settled` when the counts are sure. If another step is under way, waits for its end.
void CoinService::settle(StageId stage, Answered done, Settled settled) {
    _waiting.push_back({std::move(done), std::move(settled)});
    if (_step == Step::None) count(stage);
}

// The counts also show which open deals were carried out. Right after a deal, counts that nothing explains come from a
// server that lags behind, and are ignored.
void CoinService::count(StageId stage) {
    _step = Step::Counting;
    auto counted = [this](int paid, int free) {
        constexpr std::int64_t minute = 60;
        const auto open = allRows<Deal>();
        const Counts last = open.empty() ? _expected : Counts(open.back().paid_before, open.back().free_before);
        const std::int64_t lastDeal = open.empty() ? _lastDeal : std::max(_lastDeal, open.back().asked_at);
        const auto carriedOut = findCarriedOut(last, {paid, free});
        if (!carriedOut && areCountsExpected() && std::abs(getNow() - lastDeal) < minute) std::tie(paid, free) = last;
        setCounts(paid, free);
        std::vector<Deal> finished = carriedOut.value_or(std::vector<Deal>());
        std::erase_if(finished, [](auto& deal) { return !finish(deal); });
        rebaseOpenDeals({paid, free});
        _expected = {paid, free};
        _isFresh = true;
        if (_waiting.empty()) tell();
        end(finished);
        _isFresh = false;
    };
    api()->getCoinAmountInfo(stage, counted, [this](bool) { fail(); });
}

void CoinService::end(const std::vector<Deal>& finished) {
    _step = Step::None;
    if (!finished.empty()) {
        _lastDeal = getNow();
        DataMigrationService::getInstance()->renewUpload();
    }
    if (!_isSure && !_waiting.empty()) return count(StageId::Shop);
    for (const Waiting& waiting : std::exchange(_waiting, {})) waiting.settled(finished);
}

void CoinService::fail() {
    _step = Step::None;
    if (!_isSure) clearCoinCountCache();  // a change was lost, so the next screen or return has to count again
    if (_waiting.empty()) return;         // the game has counted by itself, and nobody hears of it
    lookAgainLater();
    refuse([waiting = std::exchange(_waiting, {})](Outcome outcome) {
        for (const Waiting& asked : waiting) notify(asked.done, outcome);
    });
}

void CoinService::refuse(const Answered& done) {
    // The screen itself tells of a full disk, and of a player who has left.
    const bool isToldByScreen = !db::isSaving() || DataMigrationService::getInstance()->isMigraioneFinished();
    isToldByScreen ? ServerService::releaseInput() : ServerService::onFailedRequest();
    post([done] { notify(done, Outcome::Failed); });
}

// ---- The course of a deal ----

// While a deal is unresolved, the counts are fetched again: the next deal may be a retry of it.
bool CoinService::areCountsSure() const {
    return _step == Step::None && _isSure && areCountsExpected() && isCoinCountCached() &&
           (_isFresh || allRows<Deal>().empty());
}

void CoinService::begin(const Deal& deal, const Request& request, const Answered& done) {
    if (areCountsSure()) return send(deal, request, done);
    settle(StageId::Shop, done, [=, this](const std::vector<Deal>& finished) {
        if (finished.empty()) return begin(deal, request, done);
        if (std::ranges::any_of(finished, [&](auto& other) { return isSameWish(other, deal); })) return tell(done);
        // An older deal may have used up the coins for this one. Then the screen asks the player again.
        const bool isCovered = getPCoinCount() + deal.paid_change >= 0 && getGCoinCount() + deal.free_change >= 0;
        if (!isCovered) return tell(done, Outcome::Declined);
        tell();
        begin(deal, request, done);
    });
}

void CoinService::send(Deal deal, const Request& request, const Answered& done) {
    deal.id = nextId();
    deal.paid_before = _paid;
    deal.free_before = _free;
    deal.asked_at = getNow();
    if (dealRecords()->addRecord(deal) != 0 || !db::storeFrame()) return refuse(done);
    DataMigrationService::getInstance()->backup();  // else a restored save would not know of the deal
    DataMigrationService::getInstance()->markUploadOutdated();
    _step = Step::Changing;
    _isSure = false;
    auto answered = [=, this](int paid, int free) {
        setCounts(paid, free);
        const bool isFinished = finish(deal);
        isFinished ? tell(done) : refuse(done);
        end(isFinished ? std::vector{deal} : std::vector<Deal>());
    };
    auto unanswered = [=, this](bool isRefused) {
        if (isRefused)
            forget(deal);
        else
            lookAgainLater();
        auto counted = [=, this](const std::vector<Deal>& finished) {
            if (std::ranges::count(finished, deal.id, &Deal::id) > 0) return tell(done);
            tell();
            refuse(done);
        };
        _waiting.push_back({done, counted});
        count(StageId::Shop);
    };
    auto* migration = DataMigrationService::getInstance();
    if (!migration->hasMigrationId()) return request(answered, unanswered);
    // This phone may still show the shop after its player has gone on on another one, and would take her coins there.
    migration->confirmMigrationProgress([=](DataMigrationService::Result progress) {
        progress == DataMigrationService::Result::Waiting ? request(answered, unanswered) : unanswered(true);
    });
}

// Counts again in a minute, since a slow server may carry the deal out by then, or the counts could not be fetched. The
// player did not ask for it, and so hears of no failure.
void CoinService::lookAgainLater() {
    constexpr float patience = 60;
    scheduleOnce(this, "look_again", patience, [this] {
        if (_step == Step::None && (!isCoinCountCached() || !allRows<Deal>().empty())) count(StageId::Shop);
    });
}

void CoinService::settleDeals(Answered done) {
    if (areCountsSure()) return done(Outcome::Done);
    settle(StageId::Shop, done, [=, this](auto&) {
        tell();
        done(Outcome::Done);
    });
}

// ---- The deals ----

void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, Answered done) {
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

void CoinService::earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds, Answered done) {
    auto request = [=, this](auto answered, auto failed) {
        api()->requestEarnFreeCoin(amount, type, std::bind_front(answered, _paid), failed);
    };
    begin({.kind = Deal::Gifts, .details = join_int(giftIds, ","), .free_change = amount}, request, done);
}

void CoinService::sellForGCoin(int itemCode, int coins, Answered done) {
    auto request = [=, this](auto answered, auto failed) {
        api()->requestConvert({{itemCode, 1, coins}}, std::bind_front(answered, _paid), failed);
    };
    begin({.kind = Deal::Sale, .item_code = itemCode, .free_change = coins}, request, done);
}

// ---- Packs from the store ----

void CoinService::earnPCoin(const VirtualCoinEntity& pack, Answered done) {
    // A failure before may have left the counts unknown, and the player waits to see the coins.
    api()->execPurchasing(pack, [=, this](Outcome outcome) {
        notify(done, outcome);
        if (outcome == Outcome::Done && !isCoinCountCached() && _step == Step::None) count(StageId::Shop);
    });
}

// A receipt needs no record, as the server accepts it only once. But it changes the counts, which would hide the
// outcome of an open deal. So those are settled first.
void CoinService::redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done) {
    if (_step != Step::None || (!_isFresh && !allRows<Deal>().empty()))
        return settle(StageId::Shop, done, [=, this](auto&) { redeem(receipt, pack, done); });
    _step = Step::Changing;
    const bool wereSure = std::exchange(_isSure, false);
    auto accepted = [=, this, before = _paid](int paid, bool hasCount) {
        if (!hasCount || paid != before) addExpectedChange(pack.getCoins(), 0);
        if (hasCount) _paid = paid;
        _isSure = wereSure && hasCount;
        _lastDeal = _isSure ? getNow() : 0;
        tell(done);
        end({});
    };
    api()->requestPurchaseCoin(receipt, pack, accepted, [=, this](bool) {
        _waiting.push_back({done, {}});
        fail();
    });
}

// The answer with the counts also brings the current token, without which the server refuses receipts. A new player has
// no token yet; receipts from a lost phone are sent at the next start.
void CoinService::finishOpenDeals(Answered done) {
    if (allRows<PlayerPurchaseEntity>().empty()) return notify(done, Outcome::Done);
    auto sendReceipts = [done](auto&&...) { api()->retryValidatingReceipt(done); };
    const bool isAllDone = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    isAllDone || areCountsSure() ? sendReceipts() : settle(StageId::Launch, done, sendReceipts);
}
