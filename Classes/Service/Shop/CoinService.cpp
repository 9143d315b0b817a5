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

// ---- The notes of open deals ----

static PlayerDAO<Deal>* notes() { return PlayerDAO<Deal>::getInstance(); }

static int nextId() {
    const auto open = allRows<Deal>();
    return open.empty() ? 1 : open.back().id + 1;
}

static int forget(const Deal& deal) { return notes()->deleteBySentence("id = ?", {std::to_string(deal.id)}); }

void CoinService::setApart(int paid, int free) {
    _reckoned.first += paid;
    _reckoned.second += free;
    notes()->updateBySentence("paid_before = paid_before + ?, free_before = free_before + ?", "1",
                              {std::to_string(paid), std::to_string(free)});
}

// The server may be slow: a deal that it has not carried out yet may still come, but not after a day.
static void holdAgainst(const Counts& counts) {
    constexpr std::int64_t day = 86'400;
    const std::int64_t now = getNow();
    for (Deal deal : allRows<Deal>()) {
        if (std::abs(now - deal.asked_at) >= day) {
            forget(deal);
            continue;
        }
        std::tie(deal.paid_before, deal.free_before) = counts;
        notes()->updateData(deal);
    }
}

// The open deals that together make up the change from the last counts, if any do. Of several that cost the same it
// takes the latest, since an older one has probably never arrived. The coins of a pack may have come with them, when
// the answer to its receipt was lost.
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

// Who has paid twice for what is sold once, since the first payment looked failed, gets the coins back. Only the server
// can give any, so they come as a gift.
static void giveBack(const Deal& deal) {
    CommonItemEntity coins;
    coins.item_type = GoodsCode::coin;
    coins.param = -deal.paid_change - deal.free_change;
    game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Compensation, coins, "二重のお支払い分をお返しします。");
}

// Applies a deal that the server has carried out. Returns false when it cannot be stored; the next start tries again.
// While the party walks, the goods and the end of the note wait together with the walk.
static bool finish(const Deal& deal) {
    Transaction together;
    if (forget(deal) != 0) return false;
    coins()->setApart(deal.paid_change, deal.free_change);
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
        // Who sold a thing again, since the first time looked failed, keeps the last copy all the same.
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

void CoinService::tell(const CoinCounts& done) {
    post(whileAlive(this, [done, paid = getPCoinCount(), free = getGCoinCount()] {
        notify(done, paid, free);
        dispatchEvent(GameEvent::updateCoinCount);
    }));
}

void CoinService::getCoinAmountFromServer(StageId stage, CoinCounts done) {
    settle(stage, [this, done](auto&) { tell(done); });
}

CoinShares CoinService::getShares(int price, bool isPaidOnly) const {
    int free = isPaidOnly ? 0 : std::min(price, getGCoinCount());
    int paid = price - free;
    // Who owes coins has to buy these, too.
    return {paid, free, paid > 0 ? std::max(paid - _paid, 0) : 0};
}

// ---- One step at a time ----

// Calls `settled` when the counts are sure. Who comes during another step waits for its end.
void CoinService::settle(StageId stage, Settled settled) {
    _waiting.push_back(std::move(settled));
    if (_step == Step::None) count(stage);
}

// The counts also tell which open deals were carried out. Right after a deal they may come from a server that is
// behind: then they don't follow from the last ones, which hold on.
void CoinService::count(StageId stage) {
    _step = Step::Counting;
    auto counted = [this](int paid, int free) {
        constexpr std::int64_t minute = 60;
        const auto open = allRows<Deal>();
        const Counts last = open.empty() ? _reckoned : Counts(open.back().paid_before, open.back().free_before);
        const std::int64_t lastDeal = open.empty() ? _lastDeal : std::max(_lastDeal, open.back().asked_at);
        const auto carriedOut = findCarriedOut(last, {paid, free});
        if (!carriedOut && isReckoned() && std::abs(getNow() - lastDeal) < minute) std::tie(paid, free) = last;
        setCounts(paid, free);
        std::vector<Deal> finished = carriedOut.value_or(std::vector<Deal>());
        std::erase_if(finished, [](auto& deal) { return !finish(deal); });
        holdAgainst({paid, free});
        _reckoned = {paid, free};
        _isFresh = true;
        if (_waiting.empty()) tell();
        end(finished);
        _isFresh = false;
    };
    api()->getCoinAmountInfo(stage, counted, [this](bool) { fail(!_waiting.empty()); });
}

void CoinService::end(const std::vector<Deal>& finished) {
    _step = Step::None;
    if (!finished.empty()) {
        _lastDeal = getNow();
        DataMigrationService::getInstance()->renewUpload();
    }
    if (!_isSure && !_waiting.empty()) return count(StageId::Shop);
    for (const Settled& settled : std::exchange(_waiting, {})) settled(finished);
}

void CoinService::fail(bool isAwaited) {
    _step = Step::None;
    if (!_isSure) clearCoinCountCache();  // a change was lost, so the next screen or return has to count again
    _waiting.clear();
    if (!isAwaited) return;
    lookAgainLater();
    refuse();
}

void CoinService::refuse() {
    // The screen itself tells of a full disk, and of a player who has left.
    const bool isToldByScreen = !db::isSaving() || DataMigrationService::getInstance()->isMigraioneFinished();
    isToldByScreen ? ServerService::releaseInput() : ServerService::onFailedRequest();
}

// ---- The course of a deal ----

// As long as the end of a deal is open, the counts have to be new: the next wish may be a retry of it.
bool CoinService::areCountsSure() const {
    return _step == Step::None && _isSure && isReckoned() && isCoinCountCached() &&
           (_isFresh || allRows<Deal>().empty());
}

void CoinService::begin(const Deal& deal, const Request& request, const CoinCounts& done) {
    if (areCountsSure()) return send(deal, request, done);
    settle(StageId::Shop, [=, this](const std::vector<Deal>& finished) {
        if (finished.empty()) return begin(deal, request, done);
        const bool isDone = std::ranges::any_of(finished, [&](auto& other) { return isSameWish(other, deal); });
        tell(isDone ? done : nullptr);
        // A late payment may have taken the coins that this one was to take. Then the screen asks the player anew.
        const bool isCovered = getPCoinCount() + deal.paid_change >= 0 && getGCoinCount() + deal.free_change >= 0;
        if (!isDone && isCovered) begin(deal, request, done);
    });
}

void CoinService::send(Deal deal, const Request& request, const CoinCounts& done) {
    deal.id = nextId();
    deal.paid_before = _paid;
    deal.free_before = _free;
    deal.asked_at = getNow();
    if (notes()->addRecord(deal) != 0) return refuse();
    DataMigrationService::getInstance()->backup();  // else a restored save would not know of the deal
    DataMigrationService::getInstance()->outdateUpload();
    _step = Step::Changing;
    _isSure = false;
    auto answered = [=, this](int paid, int free) {
        setCounts(paid, free);
        const bool isFinished = finish(deal);
        isFinished ? tell(done) : refuse();
        end(isFinished ? std::vector{deal} : std::vector<Deal>());
    };
    auto unanswered = [=, this](bool isRefused) {
        if (isRefused)
            forget(deal);
        else
            lookAgainLater();
        _waiting.push_back([=, this](const std::vector<Deal>& finished) {
            const bool isDone = std::ranges::count(finished, deal.id, &Deal::id) > 0;
            tell(isDone ? done : nullptr);
            if (!isDone) refuse();
        });
        count(StageId::Shop);
    };
    auto* migration = DataMigrationService::getInstance();
    if (!migration->hasMigrationId()) return request(answered, unanswered);
    // This phone may still show the shop after its player has gone on on another one, and would take her coins there.
    migration->confirmMigrationProgress([=](DataMigrationService::Result progress) {
        progress == DataMigrationService::Result::Waiting ? request(answered, unanswered) : unanswered(true);
    });
}

// A slow server may still carry the deal out, and a screen may wait for counts that could not be had. Both come without
// the player's doing, who is not to hear of a count that fails either.
void CoinService::lookAgainLater() {
    constexpr float patience = 60;
    scheduleOnce(this, "look_again", patience, [this] {
        if (_step == Step::None && (!isCoinCountCached() || !allRows<Deal>().empty())) count(StageId::Shop);
    });
}

void CoinService::settleDeals(std::function<void()> done) {
    if (areCountsSure()) return done();
    settle(StageId::Shop, [=, this](auto&) {
        tell();
        done();
    });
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
    begin({.kind = Deal::Sale, .item_code = itemCode, .free_change = coins}, request,
          [done](int, int free) { notify(done, free); });
}

// ---- Packs from the store ----

void CoinService::earnPCoin(const VirtualCoinEntity& pack, std::function<void()> failed, PaidCoinCount done) {
    // A failure before may have left the counts unknown, and the player waits to see the coins.
    api()->execPurchasing(pack, failed, [=, this](int paid, bool hasCount) {
        notify(done, paid, hasCount);
        if (!isCoinCountCached() && _step == Step::None) count(StageId::Shop);
    });
}

// A receipt needs no record like a deal's, since the server takes it only once. But it changes a count too, which would
// hide what has become of an open deal by now. So that is found out first.
void CoinService::redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack,
                         PaidCoinCount done) {
    if (_step != Step::None || (!_isFresh && !allRows<Deal>().empty()))
        return settle(StageId::Shop, [=, this](auto&) { redeem(receipt, pack, done); });
    _step = Step::Changing;
    const bool wereSure = std::exchange(_isSure, false);
    auto accepted = [=, this, before = _paid](int paid, bool hasCount) {
        if (!hasCount || paid != before) setApart(pack.getCoins(), 0);
        if (hasCount) _paid = paid;
        _isSure = wereSure && hasCount;
        _lastDeal = _isSure ? getNow() : 0;
        tell([=](int, int) { notify(done, paid, hasCount); });
        end({});
    };
    api()->requestPurchaseCoin(receipt, pack, accepted, [this](bool) { fail(true); });
}

// The counts also bring the token by which the server knows the player now, without which it refuses receipts. A new
// player gets hers only after this: what she has paid for before, as on a lost phone, comes with her next start.
void CoinService::finishOpenDeals(std::function<void()> done) {
    if (allRows<PlayerPurchaseEntity>().empty()) return notify(done);
    auto sendReceipts = [done](auto&&...) { api()->retryValidatingReceipt(done); };
    const bool isAllDone = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    isAllDone || areCountsSure() ? sendReceipts() : settle(StageId::Launch, sendReceipts);
}
