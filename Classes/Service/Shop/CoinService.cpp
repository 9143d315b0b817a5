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
#include "Service/Shop/Balance.h"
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
using Counts = CoinService::Counts;

// ---- The records of open deals ----

static PlayerDAO<Deal>* dealRecords() { return PlayerDAO<Deal>::getInstance(); }

static int nextId() {
    const auto open = allRows<Deal>();
    return open.empty() ? 1 : open.back().id + 1;
}

static bool deleteRecord(const Deal& deal) {
    return dealRecords()->deleteBySentence("id = ?", {std::to_string(deal.id)}) == 0;
}

void CoinService::addExpectedChange(int paid, int free) {
    _expected.first += paid;
    _expected.second += free;
    dealRecords()->updateBySentence("paid_before = paid_before + ?, free_before = free_before + ?", "1",
                                    {std::to_string(paid), std::to_string(free)});
}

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

static void freeWallpaper(int bgId) {
    for (const auto& [roomId, room] : game()->_playerRoomList.rows()) {
        if (room.bg_id != bgId) continue;
        rooms()->changeBg(roomId, RoomService::firstWallpaper);
        return;
    }
}

static void freeFurniture(int furnitureId) {
    auto copies = rowsWhere<PlayerFurnitureEntity>([=](auto& copy) { return copy.furniture_id == furnitureId; });
    const bool areAllInUse = std::ranges::all_of(copies, &PlayerFurnitureEntity::isInUse);
    if (!copies.empty() && areAllInUse) rooms()->popFurniture(copies.back());
}

// Takes one copy out of its room if all are in use. The player had a spare copy when asking for the sale, but may have
// placed it before the server's yes was known.
static void freeOneCopy(const MakeOverItemDTO& item) {
    switch (item.type) {
    case MakeOverItemType::Poster: rooms()->releasePoster(item.poster.id); break;
    case MakeOverItemType::Bg:
        if (rooms()->getUnsedCount(item) < 1) freeWallpaper(item.bg.id);
        break;
    case MakeOverItemType::Furniture: freeFurniture(item.furniture.id); break;
    }
}

static void completeSale(int itemCode) {
    const auto [type, id] = ZutaUtils::ServerUtil::getThing(itemCode);
    MakeOverItemDTO item = ZutaUtils::DataUtil::getMOItem(type, id);
    // Keeps the last copy: after a sale that only seemed to fail, the player may have repeated it.
    if (rooms()->getTotalCount(item) <= 1) return;
    freeOneCopy(item);
    rooms()->sellMakeOverItem(item);
}

// Only the server can add coins, so the refund comes as a gift.
static void refund(const Deal& purchase) {
    CommonItemEntity coins;
    coins.item_type = GoodsCode::coin;
    coins.param = -purchase.paid_change - purchase.free_change;
    game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Compensation, coins, "二重のお支払い分をお返しします。");
}

static void completePurchase(const Deal& purchase) {
    const bool isDraw = !purchase.details.empty();
    // The first payment only seemed to fail, and the player has paid again for a thing that is sold once.
    if (!isDraw && shop()->isOwned(purchase.item_code)) {
        refund(purchase);
        return;
    }
    const CoinPurchase goods{.itemCode = purchase.item_code,
                             .amount = purchase.amount,
                             .draw = purchase.details,
                             .coinType = purchase.paid_change != 0 ? CoinType::Paid : CoinType::Free};
    goods.grant();
}

// Grants what a deal brings, and deletes its record. Returns false when this cannot be stored; the next start tries
// again. During a turn on the board, all of it is stored with the turn.
static bool complete(const Deal& deal) {
    Transaction together;
    if (!deleteRecord(deal)) return false;
    coins()->addExpectedChange(deal.paid_change, deal.free_change);
    switch (deal.kind) {
    case Deal::Purchase: completePurchase(deal); break;
    case Deal::Gifts: game()->getGiftBoxSvc()->markGCoinsReceived(split_int(deal.details, ",")); break;
    default: completeSale(deal.item_code);
    }
    together.commit();
    if (!db::isSaving()) return false;
    if (deal.kind == Deal::Purchase) reportSpending(deal.item_code, deal.amount);
    return true;
}

// ---- A deal ----

// Whether two deals look the same to the player. What a draw gives is not compared.
static bool isSameDeal(const Deal& one, const Deal& other) {
    return one.kind == other.kind && one.item_code == other.item_code && one.amount == other.amount &&
           one.paid_change + one.free_change == other.paid_change + other.free_change &&
           (one.kind != Deal::Gifts || one.details == other.details);
}

// An older deal may still be open. Its outcome is found out first, since the player may be trying it again.
void CoinService::startDeal(const Deal& deal, const Request& request, const Answered& done) {
    if (areCountsSure()) {
        sendDeal(deal, request, done);
        return;
    }
    auto counted = [=, this](const std::vector<Deal>& carriedOut) {
        if (carriedOut.empty()) {
            startDeal(deal, request, done);
            return;
        }
        const bool isDone = std::ranges::any_of(carriedOut, [&](auto& older) { return isSameDeal(older, deal); });
        const bool isCovered = getPCoinCount() + deal.paid_change >= 0 && getGCoinCount() + deal.free_change >= 0;
        if (isDone) {
            answer(done, Outcome::Done);
        } else if (isCovered) {
            tellScreens();
            startDeal(deal, request, done);
        } else {
            answer(done, Outcome::Declined);  // the older deals have used up the coins
        }
    };
    waitForCounts(StageId::Shop, counted, done);
}

void CoinService::sendDeal(Deal deal, const Request& request, const Answered& done) {
    deal.id = nextId();
    deal.paid_before = _paid;
    deal.free_before = _free;
    deal.asked_at = getNow();
    const bool isStored = dealRecords()->addRecord(deal) == 0 && db::storeFrame();
    if (!isStored) {
        answerFailure(done);
        return;
    }
    auto* migration = DataMigrationService::getInstance();
    migration->backup();  // else a restored save would not know of the deal
    migration->markUploadOutdated();
    _step = Step::Changing;
    _isSure = false;
    auto accepted = [=, this](int paid, int free) { onAccepted(deal, {paid, free}, done); };
    auto failed = [=, this](bool isRefused) { onNotAccepted(deal, isRefused, done); };
    if (!migration->hasMigrationId()) {
        request(accepted, failed);
        return;
    }
    // The player may have moved to another phone, while this one still shows the shop. It must not spend their coins.
    migration->confirmMigrationProgress([=](DataMigrationService::Result progress) {
        if (progress == DataMigrationService::Result::Waiting)
            request(accepted, failed);
        else
            failed(/*isRefused=*/true);
    });
}

void CoinService::onAccepted(const Deal& deal, const Counts& counts, const Answered& done) {
    setCounts(counts);
    if (complete(deal)) {
        answer(done, Outcome::Done);
        endStep({deal});
    } else {
        answerFailure(done);
        endStep({});
    }
}

void CoinService::onNotAccepted(const Deal& deal, bool isRefused, const Answered& done) {
    if (isRefused)
        deleteRecord(deal);
    else
        countAgainLater();
    auto counted = [=, this](const std::vector<Deal>& carriedOut) {
        if (std::ranges::count(carriedOut, deal.id, &Deal::id) > 0) {
            answer(done, Outcome::Done);
        } else {
            tellScreens();
            answerFailure(done);
        }
    };
    _waiting.push_back({counted, done});
    requestCounts(StageId::Shop);
}

// ---- New counts ----

// Finds the open deals that together explain the change from the last counts. Returns nullopt when none do, and no deal
// when nothing has changed. Of deals with the same price it takes the latest, since an older request was probably lost.
// A pack of coins whose receipt got no answer may be part of the change.
static std::optional<std::vector<Deal>> findCarriedOut(const Counts& last, const Counts& now) {
    constexpr int mostAtOnce = 8;
    const auto open = allRows<Deal>();
    // The counts after each combination of deals. try_emplace() keeps the one that was found first.
    std::map<Counts, std::vector<Deal>> combinations{{last, {}}};
    for (const Deal& deal : open | std::views::reverse | std::views::take(mostAtOnce)) {
        const auto withoutThisDeal = combinations;
        for (auto [counts, deals] : withoutThisDeal) {
            deals.push_back(deal);
            combinations.try_emplace({counts.first + deal.paid_change, counts.second + deal.free_change}, deals);
        }
    }
    for (const auto& receipt : allRows<PlayerPurchaseReceiptEntity>()) {
        const auto pack = PurchaseService::getPurchaseInfo(receipt);
        if (!pack) continue;
        const auto withoutThisPack = combinations;
        for (const auto& [counts, deals] : withoutThisPack)
            combinations.try_emplace({counts.first + pack->getCoins(), counts.second}, deals);
    }
    const auto explanation = combinations.find(now);
    if (explanation == combinations.end()) return std::nullopt;
    return explanation->second;
}

// Open deals are compared with these counts next time. After a day, no server carries them out any more.
static void updateOpenDeals(const Counts& counts) {
    constexpr std::int64_t day = 86'400;
    const std::int64_t now = getNow();
    for (Deal deal : allRows<Deal>()) {
        if (std::abs(now - deal.asked_at) >= day) {
            deleteRecord(deal);
            continue;
        }
        std::tie(deal.paid_before, deal.free_before) = counts;
        dealRecords()->updateData(deal);
    }
}

// While a deal is open, the counts are fetched again: the next deal may be a retry of it.
bool CoinService::areCountsSure() const {
    return _step == Step::None && _isSure && areCountsExpected() && isCoinCountCached() &&
           (_areCountsJustFetched || allRows<Deal>().empty());
}

void CoinService::waitForCounts(StageId stage, Counted counted, Answered done) {
    _waiting.push_back({std::move(counted), std::move(done)});
    if (_step == Step::None) requestCounts(stage);  // else the end of the present step does so, if need be
}

void CoinService::requestCounts(StageId stage) {
    _step = Step::Counting;
    auto counted = [this](int paid, int free) { onCounted({paid, free}); };
    api()->getCoinAmountInfo(stage, counted, [this](bool) { onNotCounted(); });
}

void CoinService::onCounted(Counts counts) {
    constexpr std::int64_t longestLag = 60;
    Counts last = _expected;
    std::int64_t lastDealAt = _lastDealAt;
    if (const auto open = allRows<Deal>(); !open.empty()) {
        last = {open.back().paid_before, open.back().free_before};
        lastDealAt = std::max(lastDealAt, open.back().asked_at);
    }
    const auto explanation = findCarriedOut(last, counts);
    const bool isJustAfterDeal = std::abs(getNow() - lastDealAt) < longestLag;
    if (!explanation && areCountsExpected() && isJustAfterDeal) counts = last;  // the server lags behind
    setCounts(counts);

    std::vector<Deal> carriedOut = explanation.value_or(std::vector<Deal>());
    std::erase_if(carriedOut, [](const Deal& deal) { return !complete(deal); });
    updateOpenDeals(counts);
    _expected = counts;

    _areCountsJustFetched = true;
    if (_waiting.empty()) tellScreens();
    endStep(carriedOut);
    _areCountsJustFetched = false;
}

void CoinService::onNotCounted() {
    _step = Step::None;
    if (!_isSure) clearCoinCountCache();  // a change was lost, so the next screen or return has to count again
    if (_waiting.empty()) return;         // the game has counted by itself, so the player is not told
    countAgainLater();
    answerFailure([waiting = std::exchange(_waiting, {})](Outcome outcome) {
        for (const Waiting& caller : waiting) notify(caller.done, outcome);
    });
}

// A slow server may carry out a deal within the next minute, or the counts could not be fetched.
void CoinService::countAgainLater() {
    constexpr float minute = 60;
    scheduleOnce(this, "look_again", minute, [this] {
        const bool isNeeded = !isCoinCountCached() || !allRows<Deal>().empty();
        if (_step == Step::None && isNeeded) requestCounts(StageId::Shop);
    });
}

void CoinService::setCounts(const Counts& counts) {
    std::tie(_paid, _free) = counts;
    _isCached = true;
    _isSure = true;
}

// ---- The end of a request ----

void CoinService::endStep(const std::vector<Deal>& carriedOut) {
    _step = Step::None;
    if (!carriedOut.empty()) {
        _lastDealAt = getNow();
        DataMigrationService::getInstance()->renewUpload();
    }
    if (!_isSure && !_waiting.empty()) {
        requestCounts(StageId::Shop);
        return;
    }
    const auto waiting = std::exchange(_waiting, {});  // first, as they may wait for new counts
    for (const Waiting& caller : waiting) caller.counted(carriedOut);
}

void CoinService::answer(const Answered& done, Outcome outcome) {
    post(whileAlive(this, [done, outcome] {
        notify(done, outcome);
        dispatchEvent(GameEvent::updateCoinCount);
    }));
    tellOwnedChanged();  // the coins themselves, and the things that were bought or sold
}

void CoinService::answerFailure(const Answered& done) {
    const bool hasMoved = DataMigrationService::getInstance()->isMigraioneFinished();
    if (!db::isSaving() || hasMoved)
        ServerService::releaseInput();  // the screen itself tells of a full disk, and of a player who has moved
    else
        ServerService::onFailedRequest();
    post([done] { notify(done, Outcome::Failed); });
}

// ---- What the game asks for ----

void CoinService::getCoinAmountFromServer(StageId stage, Answered done) {
    waitForCounts(stage, [this, done](auto&) { answer(done, Outcome::Done); }, done);
}

void CoinService::settleDeals(Answered done) {
    if (areCountsSure()) {
        done(Outcome::Done);
        return;
    }
    auto counted = [=, this](auto&) {
        tellScreens();
        done(Outcome::Done);
    };
    waitForCounts(StageId::Shop, counted, done);
}

CoinShares CoinService::getShares(int price, bool isPaidOnly) const {
    const int free = isPaidOnly ? 0 : std::min(price, getGCoinCount());
    const int paid = price - free;
    // Compared with _paid, which may be a debt: that has to be paid off, too.
    const int lacking = paid > 0 ? std::max(paid - _paid, 0) : 0;
    return {paid, free, lacking};
}

void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, Answered done) {
    const Deal deal{.kind = Deal::Purchase,
                    .item_code = purchase.itemCode,
                    .amount = purchase.amount,
                    .details = purchase.draw,
                    .paid_change = -paid,
                    .free_change = -free};
    auto request = [=](auto accepted, auto failed) {
        api()->requestConsumeCoin(paid, free, purchase.itemCode, purchase.amount, purchase.yields, accepted, failed);
    };
    startDeal(deal, request, done);
}

void CoinService::earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds, Answered done) {
    auto request = [=, this](auto accepted, auto failed) {
        api()->requestEarnFreeCoin(amount, type, std::bind_front(accepted, _paid), failed);
    };
    startDeal({.kind = Deal::Gifts, .details = join_int(giftIds, ","), .free_change = amount}, request, done);
}

void CoinService::sellForGCoin(int itemCode, int coins, Answered done) {
    auto request = [=, this](auto accepted, auto failed) {
        api()->requestConvert({{itemCode, 1, coins}}, std::bind_front(accepted, _paid), failed);
    };
    startDeal({.kind = Deal::Sale, .item_code = itemCode, .free_change = coins}, request, done);
}

// ---- Packs from the store ----

void CoinService::earnPCoin(const VirtualCoinEntity& pack, Answered done) {
    auto answered = [=, this](Outcome outcome) {
        notify(done, outcome);
        // An earlier failure may have left the counts unknown, and the player waits to see the coins.
        const bool isBought = outcome == Outcome::Done;
        if (isBought && !isCoinCountCached() && _step == Step::None) requestCounts(StageId::Shop);
    };
    api()->execPurchasing(pack, answered);
}

// A receipt needs no record, as the server accepts it only once. But it changes the counts, which would hide the
// outcome of an open deal. So that is found out first.
void CoinService::redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done) {
    const bool hasOpenDeals = !_areCountsJustFetched && !allRows<Deal>().empty();
    if (_step != Step::None || hasOpenDeals) {
        waitForCounts(StageId::Shop, [=, this](auto&) { redeem(receipt, pack, done); }, done);
        return;
    }
    _step = Step::Changing;
    const bool wereSure = _isSure;
    _isSure = false;
    auto accepted = [=, this, paidBefore = _paid](int paid, bool hasCount) {
        const bool wereCoinsCounted = hasCount && paid == paidBefore;  // by an earlier try, or by another phone
        if (!wereCoinsCounted) addExpectedChange(pack.getCoins(), 0);
        if (hasCount) _paid = paid;
        _isSure = wereSure && hasCount;
        _lastDealAt = _isSure ? getNow() : 0;
        answer(done, Outcome::Done);
        endStep({});
    };
    auto failed = [=, this](bool) {
        _waiting.push_back({{}, done});
        onNotCounted();
    };
    api()->requestPurchaseCoin(receipt, pack, accepted, failed);
}

// Fetches the counts before it sends the receipts: that answer also brings the current token, without which the server
// refuses them. A new player has no token yet; receipts from a lost phone are sent at the next start.
void CoinService::finishOpenDeals(Answered done) {
    const bool isNewPlayer = allRows<PlayerPurchaseEntity>().empty();
    if (isNewPlayer) {
        notify(done, Outcome::Done);
        return;
    }
    const bool isAllDone = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    if (isAllDone || areCountsSure())
        api()->retryValidatingReceipt(done);
    else
        waitForCounts(StageId::Launch, [done](auto&) { api()->retryValidatingReceipt(done); }, done);
}
