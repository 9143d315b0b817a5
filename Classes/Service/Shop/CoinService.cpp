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

// Called when the server has changed the counts for another reason than an open deal. The records of open deals have to
// include that change, as the next counts are compared with them.
void CoinService::addExpectedChange(int paid, int free) {
    _expected.first += paid;
    _expected.second += free;
    dealRecords()->updateBySentence("paid_before = paid_before + ?, free_before = free_before + ?", "1",
                                    {std::to_string(paid), std::to_string(free)});
}

// ---- What a deal brings ----

// Gives the player what was bought: the items of a gacha's draw, another try in a battle, or something from the shop.
void CoinPurchase::grant() const {
    if (!draw.empty())
        gachas()->grant(draw, coinType);
    else if (itemCode == ItemCode::BattleRetry)
        dungeon()->grantRetry();
    else
        shop()->grant(itemCode, amount);
}

// The name by which analytics know what was bought; "%d" stands for the amount. Empty for a step-up gacha, which
// GachaService reports.
static std::string getAnalyticsName(int itemCode) {
    const Goods* goods = Goods::ofSale(itemCode);
    if (goods) return goods->saleName;
    if (itemCode == ItemCode::MapTickets) return "ticket-%d";
    if (itemCode == ItemCode::BattleRetry) return "dungeonBattleRetry";
    if (ItemCode::isRoom(itemCode)) return "roomAdd";
    if (ItemCode::isRoomExtension(itemCode)) return "roomExtend";
    // A gacha is bought by its own id, and the ids of gachas lie between these two.
    const bool isGacha = itemCode >= ItemCode::FirstGacha && itemCode < ItemCode::RoomExtension;
    return isGacha ? "gacha" : "";
}

// Reports a purchase with coins to analytics. For a room item, a room or a gacha, a second event names it.
static void reportSpending(int itemCode, int amount) {
    const std::string name = getAnalyticsName(itemCode);
    if (name.empty()) return;
    CommonService::sendEvent("useCoin", fill(name, {std::to_string(amount)}));
    const Goods* goods = Goods::ofSale(itemCode);
    const bool isRoomItem = goods && goods->roomItem;
    if (isRoomItem || ItemCode::isRoom(itemCode) || ItemCode::isRoomExtension(itemCode))
        CommonService::sendEvent("furniture", std::to_string(itemCode) + "-coin");
    const bool isGacha = name == "gacha";
    if (isGacha) CommonService::sendEvent("gacha", std::to_string(itemCode));
}

// Ensures that the player has an unused copy of the wallpaper: if all are in use, one room gets the first wallpaper
// back.
static void ensureUnusedWallpaper(const MakeOverItemDTO& wallpaper) {
    const bool hasUnusedCopy = rooms()->getUnsedCount(wallpaper) > 0;
    if (hasUnusedCopy) return;
    for (const auto& [roomId, room] : game()->_playerRoomList.rows()) {
        if (room.bg_id != wallpaper.bg.id) continue;
        rooms()->changeBg(roomId, RoomService::firstWallpaper);
        return;
    }
}

static void ensureUnusedFurniture(int furnitureId) {
    const auto copies = rowsWhere<PlayerFurnitureEntity>([=](auto& copy) { return copy.furniture_id == furnitureId; });
    const bool areAllInUse = std::ranges::all_of(copies, &PlayerFurnitureEntity::isInUse);
    if (copies.empty() || !areAllInUse) return;
    PlayerFurnitureEntity copy = copies.back();
    rooms()->popFurniture(copy);
}

// Called before a room item is sold, as only an unused copy can be sold. The player had an unused copy when the sale
// began, but may have placed it in a room before the server's answer came. Then this function takes one copy out of its
// room again.
static void ensureUnusedCopy(const MakeOverItemDTO& item) {
    switch (item.type) {
    case MakeOverItemType::Poster: rooms()->freePosterCopy(item.poster.id); break;  // has no effect if a copy is unused
    case MakeOverItemType::Bg: ensureUnusedWallpaper(item); break;
    case MakeOverItemType::Furniture: ensureUnusedFurniture(item.furniture.id); break;
    }
}

// Called when the server has paid the player for a room item: takes the item away.
static void completeSale(int itemCode) {
    const auto [type, id] = ZutaUtils::ServerUtil::getRoomItem(itemCode);
    MakeOverItemDTO item = ZutaUtils::DataUtil::getMOItem(type, id);
    // The last copy stays. A sale may have seemed to fail, so that the player has sold the same copy twice.
    const bool isLastCopy = rooms()->getTotalCount(item) <= 1;
    if (isLastCopy) return;
    ensureUnusedCopy(item);
    rooms()->sellMakeOverItem(item);
}

// Gives back the coins of a purchase that was paid for twice. Only the server can add coins, so the player gets them as
// a gift in the gift box.
static void refund(const Deal& purchase) {
    CommonItemEntity coins;
    coins.item_type = GoodsCode::coin;
    coins.param = -purchase.paid_change - purchase.free_change;
    game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Compensation, coins, "二重のお支払い分をお返しします。");
}

// Called when the server has taken the coins for a purchase. Gives the player what was bought or, if the player has
// paid for it twice, the coins back.
static void completePurchase(const Deal& purchase) {
    const bool isDraw = !purchase.details.empty();  // for a gacha, the details are the drawn items
    // Some things are sold only once. If the first payment seemed to fail, the player may have paid again.
    const bool isPaidTwice = !isDraw && shop()->isOwned(purchase.item_code);
    if (isPaidTwice) {
        refund(purchase);
        return;
    }
    const bool hasTakenPaidCoins = purchase.paid_change != 0;  // the gacha's scene shows how the draw was paid
    const CoinPurchase goods{.itemCode = purchase.item_code,
                             .amount = purchase.amount,
                             .draw = purchase.details,
                             .coinType = hasTakenPaidCoins ? CoinType::Paid : CoinType::Free};
    goods.grant();
}

// Called when the server has carried out a deal: a purchase, a sale or a gift of coins. Gives the player what the deal
// brings. Returns false when this cannot be stored; then the next start tries again.
static bool completeDeal(const Deal& deal) {
    Transaction transaction;
    if (!deleteRecord(deal)) return false;
    // Else the next counts would show a change that another open deal might seem to explain.
    coins()->addExpectedChange(deal.paid_change, deal.free_change);
    switch (deal.kind) {
    case Deal::Purchase: completePurchase(deal); break;
    case Deal::Gifts: game()->getGiftBoxSvc()->markGCoinsReceived(split_int(deal.details, ",")); break;
    case Deal::Sale: completeSale(deal.item_code); break;
    }
    transaction.commit();                  // during a turn on the board, stored together with the turn
    const bool isStored = db::isSaving();  // an error while storing ends all saving
    if (!isStored) return false;
    if (deal.kind == Deal::Purchase) reportSpending(deal.item_code, deal.amount);
    return true;
}

// ---- A deal ----

// Whether two deals look the same to the player. A gacha's drawn items are not compared, as a second try draws other
// items.
static bool isSameDeal(const Deal& one, const Deal& other) {
    if (one.kind != other.kind || one.item_code != other.item_code || one.amount != other.amount) return false;
    const int price = one.paid_change + one.free_change;
    const int otherPrice = other.paid_change + other.free_change;
    const bool areSameGifts = one.kind != Deal::Gifts || one.details == other.details;
    return price == otherPrice && areSameGifts;
}

// Called when the player buys or sells something for coins, or receives coins. Sends this deal to the server.
void CoinService::startDeal(const Deal& deal, const Answered& done, const Request& request) {
    if (areCountsSure()) {
        sendDeal(deal, done, request);
        return;
    }
    // An older deal has got no answer. The counts of coins show whether it was carried out: the player may be trying
    // the same deal again, and would otherwise pay twice.
    auto counted = [=, this](const std::vector<Deal>& carriedOut) {
        startDealAfterCount(deal, done, request, carriedOut);
    };
    waitForCounts(StageId::Shop, counted, done);
}

// Called when the counts were fetched for a new deal. Sends the deal, unless the older deals in `carriedOut` have
// brought the same goods already, or have used up the coins.
void CoinService::startDealAfterCount(const Deal& deal, const Answered& done, const Request& request,
                                      const std::vector<Deal>& carriedOut) {
    const bool wasCarriedOut = std::ranges::any_of(carriedOut, [&](auto& older) { return isSameDeal(older, deal); });
    if (wasCarriedOut) {
        reportOutcome(done, Outcome::Done);  // an earlier try has succeeded, so the player has the goods now
        return;
    }
    const bool hasEnoughCoins = getPCoinCount() + deal.paid_change >= 0 && getGCoinCount() + deal.free_change >= 0;
    if (!carriedOut.empty() && !hasEnoughCoins) {
        reportOutcome(done, Outcome::Declined);  // the older deals have used up the coins
        return;
    }
    if (!carriedOut.empty()) updateScreens();  // shows the player what the older deals have brought
    startDeal(deal, done, request);            // sends the deal now, as the counts are known
}

// Sends a request about coins, unless the player has moved to another phone: then this phone must not spend the coins.
static void sendUnlessMoved(const auto& request, const CoinCounts& accepted, const ServerService::Failed& failed) {
    using Result = DataMigrationService::Result;
    auto* migration = DataMigrationService::getInstance();
    if (!migration->hasMigrationId()) {  // a move needs this id, so the player is still here
        request(accepted, failed);
        return;
    }
    migration->confirmMigrationProgress([=](Result progress) {
        const bool isStillHere = progress == Result::Waiting;
        if (isStillHere)
            request(accepted, failed);
        else  // the player has moved, or the server does not answer
            failed(/*isRefused=*/true);
    });
}

// Stores a record of the deal, and only then sends the request. If the answer gets lost, the record is all that the
// game knows of the deal.
void CoinService::sendDeal(Deal deal, const Answered& done, const Request& request) {
    deal.id = nextId();
    deal.paid_before = _paid;
    deal.free_before = _free;
    deal.asked_at = getNow();
    const bool isStored = dealRecords()->addRecord(deal) == 0 && db::storeFrame();
    if (!isStored) {
        reportFailure(done);
        return;
    }
    DataMigrationService::getInstance()->backup();  // else a restored save would lack the record
    // If the player is moving to another device, the uploaded data lacks this deal, and is uploaded again after it.
    DataMigrationService::getInstance()->markUploadOutdated();
    _running = Running::Change;  // until the answer comes, other requests for coins wait
    _isSure = false;             // until then, nobody knows how many coins the player has
    auto accepted = [=, this](int paid, int free) { onAccepted(deal, {paid, free}, done); };
    auto failed = [=, this](bool isRefused) { onNotAccepted(deal, isRefused, done); };
    sendUnlessMoved(request, accepted, failed);
}

// Called when the server has carried out a deal: gives the player what the deal brings. `counts` are the new counts of
// coins.
void CoinService::onAccepted(const Deal& deal, const Counts& counts, const Answered& done) {
    setCounts(counts);
    const bool isCompleted = completeDeal(deal);
    if (isCompleted) {
        reportOutcome(done, Outcome::Done);
        endRequest({deal});
    } else {  // the goods could not be stored: the next start tries again
        reportFailure(done);
        endRequest({});
    }
}

// Called when the server has refused a deal, or has not answered. In both cases the counts of coins are fetched.
void CoinService::onNotAccepted(const Deal& deal, bool isRefused, const Answered& done) {
    if (isRefused)
        deleteRecord(deal);
    else
        countAgainLater();  // asks once more, as a slow server may still carry out the deal
    auto counted = [=, this](const std::vector<Deal>& carriedOut) { onDealCounted(deal, done, carriedOut); };
    _waiting.push_back({counted, done});  // `done` is called instead if the counts cannot be fetched either
    requestCounts(StageId::Shop);
}

// Called when the counts were fetched for a deal that was not accepted. After a lost answer, they may show that the
// deal was carried out after all.
void CoinService::onDealCounted(const Deal& deal, const Answered& done, const std::vector<Deal>& carriedOut) {
    const bool wasCarriedOut = std::ranges::count(carriedOut, deal.id, &Deal::id) > 0;
    if (wasCarriedOut) {
        reportOutcome(done, Outcome::Done);
    } else {
        updateScreens();
        reportFailure(done);
    }
}

// ---- New counts ----

// Combinations of deals that the server may have carried out, by the counts of coins to which they would lead.
using Combinations = std::map<Counts, std::vector<Deal>>;

// Adds each combination a second time, together with this deal, in case the server has carried out this deal, too.
static void addPossibleDeal(Combinations& combinations, const Deal& deal) {
    const Combinations withoutThisDeal = combinations;
    for (auto [counts, deals] : withoutThisDeal) {
        const auto [paid, free] = counts;
        deals.push_back(deal);
        // If two combinations lead to the same counts, the one that was added first stays.
        combinations.try_emplace({paid + deal.paid_change, free + deal.free_change}, deals);
    }
}

// Adds each combination a second time, for the case that the server has also added the coins of a pack.
static void addPossiblePack(Combinations& combinations, int packCoins) {
    const Combinations withoutThisPack = combinations;
    for (const auto& [counts, deals] : withoutThisPack) {
        const auto [paid, free] = counts;
        combinations.try_emplace({paid + packCoins, free}, deals);
    }
}

// Lists the counts of coins that the server can have now, each with the open deals that lead to them.
static Combinations listCombinations(const Counts& last) {
    Combinations combinations{{last, {}}};  // without any deal, the counts stay the same
    // If several combinations lead to the same counts, the one that is added first stays. So the latest deals come
    // first: the server has probably never got the request for an older deal.
    constexpr int maxDeals = 8;  // as each further deal doubles the number of combinations
    const auto open = allRows<Deal>();
    for (const Deal& deal : open | std::views::reverse | std::views::take(maxDeals))
        addPossibleDeal(combinations, deal);
    // A pack of coins from the store is no deal, but the server may have added its coins without an answer.
    for (const auto& receipt : allRows<PlayerPurchaseReceiptEntity>()) {
        const auto pack = PurchaseService::getPurchaseInfo(receipt);
        if (pack) addPossiblePack(combinations, pack->getCoins());
    }
    return combinations;
}

// Finds the open deals that together explain the change from the last counts to the new ones. For example, a change by
// -50 is explained by one deal for 50 coins, or by two deals for 20 and 30 coins. Returns nullopt when no deals explain
// the change, and an empty list when nothing has changed, or when only packs of coins from the store explain the
// change.
static std::optional<std::vector<Deal>> findCarriedOut(const Counts& last, const Counts& now) {
    const Combinations combinations = listCombinations(last);
    const auto explanation = combinations.find(now);
    if (explanation == combinations.end()) return std::nullopt;
    return explanation->second;
}

// Notes the new counts of coins in the deals that are still open. The next counts will be compared with these.
static void updateOpenDeals(const Counts& counts) {
    constexpr std::int64_t day = 86'400;
    const std::int64_t now = getNow();
    for (Deal deal : allRows<Deal>()) {
        // After a day, the server will not carry out a deal any more.
        const bool isTooOld = std::abs(now - deal.asked_at) >= day;  // or was stored while the clock was wrong
        if (isTooOld) {
            deleteRecord(deal);
            continue;
        }
        std::tie(deal.paid_before, deal.free_before) = counts;
        dealRecords()->updateData(deal);
    }
}

// Whether a deal can be sent without fetching the counts first. While an older deal is open, the counts must be
// fetched: the player may be trying the same deal again.
bool CoinService::areCountsSure() const {
    const bool areCountsKnown = _running == Running::None && _isSure && areCountsExpected() && isCoinCountCached();
    return areCountsKnown && (_areCountsJustFetched || allRows<Deal>().empty());
}

void CoinService::waitForCounts(StageId stage, Counted counted, Answered done) {
    _waiting.push_back({std::move(counted), std::move(done)});
    if (_running == Running::None) requestCounts(stage);  // else endRequest() requests them, if necessary
}

void CoinService::requestCounts(StageId stage) {
    _running = Running::Count;
    auto counted = [this](int paid, int free) { onCounted({paid, free}); };
    auto failed = [this](bool) { onNotCounted(); };
    api()->getCoinAmountInfo(stage, counted, failed);
}

// Called when the server turns out to have carried out these deals. The player gets what they bring. Returns the deals
// for which this could be stored.
static std::vector<Deal> completeDeals(const std::vector<Deal>& carriedOut) {
    std::vector<Deal> completed;
    for (const Deal& deal : carriedOut) {
        const bool isCompleted = completeDeal(deal);
        if (isCompleted) completed.push_back(deal);
    }
    return completed;
}

// The counts with which the server's next ones are compared. While deals are open, their records contain these counts,
// too. After a restart, only the records do.
Counts CoinService::getLastCounts() const {
    const std::vector<Deal> open = allRows<Deal>();
    if (open.empty()) return _expected;
    return {open.back().paid_before, open.back().free_before};
}

// Whether a server that lags behind may still send the counts from before the latest deal.
bool CoinService::isJustAfterDeal() const {
    constexpr std::int64_t longestLag = 60;  // seconds
    const std::vector<Deal> open = allRows<Deal>();
    const std::int64_t lastDealAt = open.empty() ? _lastDealAt : std::max(_lastDealAt, open.back().asked_at);
    return std::abs(getNow() - lastDealAt) < longestLag;
}

// Called with the counts of coins from the server. The difference to the last counts tells which open deals the server
// has carried out, and the player gets what these bring.
void CoinService::onCounted(Counts counts) {
    const Counts last = getLastCounts();
    const std::optional<std::vector<Deal>> explanation = findCarriedOut(last, counts);
    // Old counts from a server that lags behind are ignored. But if the last counts already differed from the expected
    // ones, another phone may have redeemed a pack of coins, and the new counts are believed.
    const bool areCountsOld = !explanation && isJustAfterDeal() && areCountsExpected();
    if (areCountsOld) counts = last;

    setCounts(counts);
    const std::vector<Deal> completed = completeDeals(explanation.value_or(std::vector<Deal>()));
    updateOpenDeals(counts);  // the other deals stay open, and are compared with the next counts
    _expected = counts;

    _areCountsJustFetched = true;  // lets the waiting callers start a new deal, although older deals are open
    if (_waiting.empty()) updateScreens();
    endRequest(completed);  // calls back the waiting callers
    _areCountsJustFetched = false;
}

// Called when the server has not told the counts, or has not accepted the receipt of a pack of coins. Tells the player,
// and everyone who has waited for the counts, that the request has failed.
void CoinService::onNotCounted() {
    _running = Running::None;
    const bool mayHaveChanged = !_isSure;       // by a deal or a receipt that the server has not answered
    if (mayHaveChanged) clearCoinCountCache();  // then the next screen, or the next return to the app, asks again
    const bool isPlayerWaiting = !_waiting.empty();
    if (!isPlayerWaiting) return;  // a request in the background needs no message
    countAgainLater();
    const std::vector<Waiting> callers = std::exchange(_waiting, {});
    reportFailure([callers](Outcome outcome) {
        for (const Waiting& caller : callers) notify(caller.done, outcome);
    });
}

// Called when a deal has got no answer, or the counts could not be fetched. A minute later, a slow server may have
// carried out the deal, or may be reachable again.
void CoinService::countAgainLater() {
    constexpr float minute = 60;
    scheduleOnce(this, "look_again", minute, [this] {
        const bool isNeeded = !isCoinCountCached() || !allRows<Deal>().empty();
        if (isNeeded && _running == Running::None) requestCounts(StageId::Shop);
    });
}

void CoinService::setCounts(const Counts& counts) {
    std::tie(_paid, _free) = counts;
    _isCached = true;
    _isSure = true;
}

// ---- The end of a request ----

// Called when a request about coins has ended. Calls back all who wait for the counts of coins; if the counts are not
// certain yet, they are fetched first. `carriedOut` are the deals that the player has just got.
void CoinService::endRequest(const std::vector<Deal>& carriedOut) {
    _running = Running::None;
    if (!carriedOut.empty()) {
        _lastDealAt = getNow();
        DataMigrationService::getInstance()->renewUpload();  // if the player is moving to another device
    }
    if (!_isSure && !_waiting.empty()) {
        requestCounts(StageId::Shop);
        return;
    }
    const std::vector<Waiting> callers = std::exchange(_waiting, {});  // emptied first, as a caller may wait again
    for (const Waiting& caller : callers) caller.counted(carriedOut);
}

void CoinService::reportOutcome(const Answered& done, Outcome outcome) {
    post(whileAlive(this, [done, outcome] {
        notify(done, outcome);
        dispatchEvent(GameEvent::updateCoinCount);
    }));
    sendOwnedChanged();  // as the counts of coins or goods may have changed
}

// Called when a deal or a request for the counts has failed. Shows the player an error message, unless the screen shows
// a message of its own, and then calls `done`.
void CoinService::reportFailure(const Answered& done) {
    const bool hasSavingFailed = !db::isSaving();
    const bool hasMoved = DataMigrationService::getInstance()->isMigraioneFinished();  // to another phone
    if (hasSavingFailed || hasMoved)
        ServerService::enableInput();  // in these cases, the screen shows its own message
    else
        ServerService::onFailedRequest();
    post([done] { notify(done, Outcome::Failed); });
}

// ---- What the game asks for ----

void CoinService::getCoinAmountFromServer(StageId stage, Answered done) {
    auto counted = [this, done](auto&) { reportOutcome(done, Outcome::Done); };
    waitForCounts(stage, counted, done);
}

// Finds out whether open deals were carried out, by fetching the counts of coins. If there are no open deals, and the
// counts are known, `done` is called at once.
void CoinService::settleDeals(Answered done) {
    if (areCountsSure()) {
        done(Outcome::Done);
        return;
    }
    auto counted = [=, this](auto&) {
        updateScreens();  // shows what the deals have brought
        done(Outcome::Done);
    };
    waitForCounts(StageId::Shop, counted, done);
}

CoinShares CoinService::getShares(int price, bool isPaidOnly) const {
    const int free = isPaidOnly ? 0 : std::min(price, getGCoinCount());
    const int paid = price - free;
    const int lacking = paid > 0 ? std::max(paid - _paid, 0) : 0;  // includes a debt, which makes _paid negative
    return {paid, free, lacking};
}

// Pays for a purchase with `paid` and `free` coins. The player gets the goods when the server has taken the coins.
void CoinService::useAddupCoins(int paid, int free, const CoinPurchase& purchase, Answered done) {
    const Deal deal{.kind = Deal::Purchase,
                    .item_code = purchase.itemCode,
                    .amount = purchase.amount,
                    .details = purchase.draw,
                    .paid_change = -paid,  // the player loses these coins
                    .free_change = -free};
    startDeal(deal, done, [=](auto accepted, auto failed) {  // called when the game knows what became of older deals
        api()->requestConsumeCoin(paid, free, purchase.itemCode, purchase.amount, purchase.yields, accepted, failed);
    });
}

// Called when the player receives gifts of coins from the gift box: asks the server to add the coins. `type` lists the
// reasons for the gifts, for the server.
void CoinService::earnGCoin(int amount, const std::string& type, const std::vector<int>& giftIds, Answered done) {
    const Deal deal{.kind = Deal::Gifts, .details = join_int(giftIds, ","), .free_change = amount};
    startDeal(deal, done, [=, this](auto accepted, auto failed) {  // called when it is known what became of older deals
        auto earned = [accepted, paid = _paid](int free) { accepted(paid, free); };  // the paid coins stay the same
        api()->requestEarnFreeCoin(amount, type, earned, failed);
    });
}

// Called when the player sells a room item: asks the server to add the coins. After that, completeSale() removes the
// item.
void CoinService::sellForGCoin(int itemCode, int coins, Answered done) {
    const Deal deal{.kind = Deal::Sale, .item_code = itemCode, .free_change = coins};
    startDeal(deal, done, [=, this](auto accepted, auto failed) {  // called when it is known what became of older deals
        auto earned = [accepted, paid = _paid](int free) { accepted(paid, free); };  // the paid coins stay the same
        api()->requestConvert({{.code = itemCode, .count = 1, .coins = coins}}, earned, failed);
    });
}

// ---- Packs from the store ----

// Called when the player buys a pack of coins in the platform's store.
void CoinService::earnPCoin(const VirtualCoinEntity& pack, Answered done) {
    api()->execPurchasing(pack, [=, this](Outcome outcome) {
        notify(done, outcome);
        // After an earlier failure, the counts may still be unknown. They are fetched, as the player wants to see the
        // new coins.
        const bool isBought = outcome == Outcome::Done;
        if (isBought && !isCoinCountCached() && _running == Running::None) requestCounts(StageId::Shop);
    });
}

// Called when the store has sold a pack of coins. Sends its receipt to the server, which adds the coins.
void CoinService::redeem(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack, Answered done) {
    // The next counts of coins have to show whether an open deal was carried out. New coins would make this impossible,
    // so the counts are fetched first.
    const bool hasOpenDeals = !allRows<Deal>().empty();
    const bool needsCounts = hasOpenDeals && !_areCountsJustFetched;
    if (_running == Running::None && !needsCounts) {
        sendReceipt(receipt, pack, done);
        return;
    }
    auto redeemNow = [=, this](auto&) { redeem(receipt, pack, done); };
    waitForCounts(StageId::Shop, redeemNow, done);
}

// Sends the receipt of a pack of coins to the server, which adds the coins. The server accepts a receipt only once.
void CoinService::sendReceipt(const PlayerPurchaseReceiptEntity& receipt, const VirtualCoinEntity& pack,
                              const Answered& done) {
    const bool wereSure = _isSure;  // whether the counts of coins are certain
    _isSure = false;  // until the answer comes: without one, nobody knows whether the server has added the coins
    _running = Running::Change;
    auto accepted = [=, this](int paid, bool hasCount) {
        updateCountsAfterPack(pack.getCoins(), hasCount ? std::optional(paid) : std::nullopt, wereSure);
        reportOutcome(done, Outcome::Done);
        endRequest({});
    };
    auto failed = [=, this](bool) {
        _waiting.push_back({.counted = {}, .done = done});  // so that onNotCounted() also calls `done`
        onNotCounted();
    };
    api()->requestPurchaseCoin(receipt, pack, accepted, failed);
}

// Called when the server has accepted the receipt of a pack of coins. `paid` is the new count of paid coins, if the
// server has sent it. `wereSure` tells whether the counts were certain before.
void CoinService::updateCountsAfterPack(int packCoins, std::optional<int> paid, bool wereSure) {
    // The count stays the same if it has included these coins already: an earlier try has succeeded without an answer,
    // or another phone has sent the receipt.
    const bool wereCoinsCounted = paid == _paid;
    if (!wereCoinsCounted) addExpectedChange(packCoins, /*free=*/0);
    if (paid) _paid = *paid;
    _isSure = wereSure && paid.has_value();  // the free coins are only as certain as before
    _lastDealAt = _isSure ? getNow() : 0;    // 0: else the next counts might be ignored as old
}

// Called at the start and after a return to the app. Finds out which open deals were carried out, and then sends the
// stored receipts of packs of coins to the server again.
void CoinService::finishOpenDeals(Answered done) {
    // The server refuses receipts without a token, which a new player has not got yet. If there are receipts already,
    // as from an earlier phone, they are sent at the next start.
    const bool isNewPlayer = allRows<PlayerPurchaseEntity>().empty();
    if (isNewPlayer) {
        notify(done, Outcome::Done);
        return;
    }
    auto sendReceipts = [done] { api()->retryValidatingReceipt(done); };  // without receipts, this only calls `done`
    const bool isAllDone = allRows<Deal>().empty() && allRows<PlayerPurchaseReceiptEntity>().empty();
    const bool needsCounts = !isAllDone && !areCountsSure();
    if (needsCounts)  // the answer also brings a new token, which the receipts need
        waitForCounts(StageId::Launch, [sendReceipts](auto&) { sendReceipts(); }, done);
    else
        sendReceipts();
}
