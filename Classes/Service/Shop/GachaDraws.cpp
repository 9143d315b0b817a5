// GachaService: draws items, gives them to the player when they are paid, and stores the draw until the player has seen
// it.
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "DataModel/Shop/PlayerGachaItemHistoryEntity.h"
#include "DataModel/Shop/PlayerUnseenDealEntity.h"
#include "GameEvents.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/OpenRows.h"
#include "Service/Server/DataMigrationService.h"
#include "Service/Server/ServerUtil.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/ShopService.h"
#include "Utils/Random.h"
#include "Utils/TextNumberJson.h"
#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include <ranges>

using enum GachaSelectedType;
using Items = std::vector<GachaItemDTO>;
using Kind = GachaDraw::Kind;
using DrawnItem = PlayerGachaItemHistoryEntity;
using ZutaUtils::ServerUtil::getServerItemId;

// ---- Drawing the items ----

static Items drawItems(GachaSelectedType reason, int count, const Items& pool) {
    auto getOdds = [reason](const GachaItemDTO& item) {
        return reason == Guaranteed ? item.guaranteePercent : item.percent;
    };
    Items drawn;
    for (int i = 0; i < count; ++i) {
        const GachaItemDTO* item = Random::oneByWeight(pool, getOdds);
        if (!item) continue;  // the pool is empty
        drawn.push_back(*item);
        drawn.back().selectedType = reason;
    }
    return drawn;
}

static void append(Items& items, const Items& more) { items.insert(items.end(), more.begin(), more.end()); }

template <class Condition> static Items itemsWhere(Items items, Condition condition) {
    std::erase_if(items, [&](const GachaItemDTO& item) { return !condition(item); });
    return items;
}

// `scope`: which items a campaign, or a step of a step-up gacha, can guarantee.
static bool isInScope(const GachaItemDTO& item, int scope) {
    constexpr int onlyEventItems = 1;
    return scope != onlyEventItems || item.isEventItem;
}
static bool isRarity(int rarity) { return rarity >= 0 && rarity <= 3; }
static constexpr int maxGuaranteed = 9;  // by a campaign or a step

// During a campaign, a draw of ten can guarantee up to nine more items, besides the one that it always guarantees.
static Items drawCampaignItems(const Items& all, const Gacha10BonusEntity& campaign) {
    const bool isValid = isRarity(campaign.target_rarity) && campaign.target_count <= maxGuaranteed;
    if (!isValid) return {};                               // an error in the master data
    const bool isAnyRarity = campaign.target_rarity == 0;  // although 0 is also the rarity of common items
    const Items candidates = itemsWhere(all, [&](auto& item) {
        const bool hasRarity = isAnyRarity || item.getRarity() == campaign.target_rarity;
        return hasRarity && isInScope(item, campaign.scope_of_items);
    });
    return drawItems(Bonus, campaign.target_count, candidates);
}

// Draws ten items: one of at least the rarity that the gacha guarantees, then those that a campaign guarantees, then
// any others.
static Items drawTen(const Items& all, int guaranteedRarity, const std::optional<Gacha10BonusEntity>& campaign) {
    const Items candidates =
        itemsWhere(all, [&](auto& item) { return item.isGacha10Target && item.getRarity() >= guaranteedRarity; });
    Items drawn = drawItems(Guaranteed, /*count=*/1, candidates);
    if (campaign) append(drawn, drawCampaignItems(all, *campaign));
    const int remaining = 10 - static_cast<int>(drawn.size());  // all ten if none could be guaranteed
    append(drawn, drawItems(Normal, remaining, all));
    return drawn;
}

// One draw of a step-up gacha, where each draw leads to the next step. There are two kinds of steps: some guarantee a
// number of items of `target_rarity`, others only have better odds for items from this rarity on. These odds are
// already in `all`.
static Items drawStep(const Items& all, const StepGachaBaseEntity& step) {
    const int guaranteedCount = step.hasBetterOdds() ? 0 : std::max(step.target_count, 0);
    const bool isStepValid = isRarity(step.target_rarity) && guaranteedCount <= maxGuaranteed;
    if (!isStepValid) return {};  // an error in the master data: nothing is drawn, so the player does not pay
    const Items candidates = itemsWhere(all, [&](auto& item) {
        return item.getRarity() == step.target_rarity && isInScope(item, step.scope_of_items);
    });
    Items drawn = drawItems(StepTarget, guaranteedCount, candidates);  // StepTarget: guaranteed by this step
    const int remaining = step.gacha_count_at_once - static_cast<int>(drawn.size());
    append(drawn, drawItems(Normal, remaining, all));
    return drawn;
}

// The best item comes last: the rarest of those that a draw of ten can guarantee, else the rarest of all.
static void sortForShow(Items& drawn) {
    Random::shuffle(drawn);
    std::ranges::stable_sort(drawn, std::less(), &GachaItemDTO::getRarity);
    auto getValue = [](const GachaItemDTO& item) { return std::pair(item.isGacha10Target, item.getRarity()); };
    const auto best = std::ranges::max_element(drawn, std::less(), getValue);
    if (best != drawn.end()) std::rotate(best, best + 1, drawn.end());
}

// Draws from `all` items of the gacha: one, ten or, in a step-up gacha, as many as the player's next step gives. Its
// steps are draws in a fixed order, each with its own price, number of items and odds.
Items GachaService::selectItems(int gachaId, Kind kind, const Items& all) const {
    Items drawn;
    if (kind == Kind::Ten) {
        drawn = drawTen(all, getGacha(gachaId).gacha10_rarity, getGuaranteedTenDrawBonus(gachaId));
    } else if (kind == Kind::Step) {
        const auto step = getCurrentStep(gachaId);
        if (step) drawn = drawStep(all, *step);  // after the last step, nothing is drawn
    } else {
        drawn = drawItems(Normal, /*count=*/1, all);  // Normal: nothing is guaranteed
    }
    sortForShow(drawn);
    return drawn;
}

std::vector<Gacha10BonusEntity> GachaService::getGacha10BonusInfo(int gachaId) const {
    const PlayerGachaHistoryEntity* history = game()->_playerGachaHistoryMap.find(gachaId);
    if (!history) return {};
    return openRowsWhere<Gacha10BonusEntity>(
        [&](auto& bonus) { return bonus.gacha_id == gachaId && bonus.count == history->gacha10Count; });
}

std::optional<Gacha10BonusEntity> GachaService::getGuaranteedTenDrawBonus(int gachaId) const {
    auto bonuses = getGacha10BonusInfo(gachaId);
    if (bonuses.empty() || bonuses.front().target_count <= 0) return std::nullopt;
    return bonuses.front();
}

bool GachaService::canStartDailyGacha(int gachaId) const {
    const PlayerGachaHistoryEntity* history = game()->_playerGachaHistoryMap.find(gachaId);
    return history && !history->has_purchased_daily_gacha;
}

// ---- A draw as text, in JSON ----

using picojson::value;
template <class Field> static value toJson(const Field& field) {
    constexpr bool isNumber = (std::is_arithmetic_v<Field> || std::is_enum_v<Field>) && !std::is_same_v<Field, bool>;
    if constexpr (isNumber)
        return value(static_cast<double>(field));
    else
        return value(field);
}
template <class Number = int> static Number readNumber(const value& json, const char* name) {
    const value& number = TextNumberJson::member(json, name);
    return number.is<double>() ? static_cast<Number>(number.get<double>()) : 0;
}
static picojson::array readList(const value& json, const char* name) {
    const value& list = TextNumberJson::member(json, name);
    return list.is<picojson::array>() ? list.get<picojson::array>() : picojson::array();
}

// The save keeps this text until the player has paid for the items and seen them.
std::string GachaDraw::serialize() const {
    picojson::array itemList, bonusList;
    for (const GachaItemDTO& item : items)
        itemList.emplace_back(picojson::object{{"code", toJson(getServerItemId(item))},
                                               {"slot", toJson(item.selectedType)},
                                               {"isNew", toJson(item.isNewItem)}});
    for (const BonusItemDTO& bonus : bonuses)
        bonusList.emplace_back(picojson::object{
            {"type", toJson(bonus.item_type)}, {"param", toJson(bonus.param)}, {"text", toJson(bonus.text)}});
    const picojson::object draw{{"kind", toJson(kind)},           {"gacha", toJson(gachaId)},
                                {"stepCount", toJson(stepCount)}, {"drawnAt", toJson(drawnAt)},
                                {"coinType", toJson(coinType)},   {"items", toJson(itemList)},
                                {"bonuses", toJson(bonusList)}};
    return toJson(draw).serialize();
}

// Reads a drawn item, which the save keeps until the player has seen it.
static std::optional<GachaItemDTO> parseItem(const value& entry) {
    const auto [type, id] = ZutaUtils::ServerUtil::getRoomItem(readNumber(entry, "code"));
    const auto roomItem = ZutaUtils::DataUtil::getMOItem(type, id);
    const bool isWithdrawn = roomItem.getCommonMakeOverItemEntity().id == 0;
    if (isWithdrawn) return std::nullopt;
    GachaItemDTO item(roomItem);
    item.selectedType = GachaSelectedType(readNumber(entry, "slot"));  // whether the item was guaranteed, and by what
    item.isNewItem = TextNumberJson::member(entry, "isNew").evaluate_as_boolean();
    return item;
}

// What the player gets besides the drawn items.
static BonusItemDTO parseBonus(const value& entry) {
    CommonItemEntity item;
    item.item_type = TextNumberJson::member(entry, "type").to_str();
    item.param = readNumber(entry, "param");
    BonusItemDTO bonus = ZutaUtils::DataUtil::getBonusItem(item);
    bonus.text = TextNumberJson::member(entry, "text").to_str();
    return bonus;
}

// Reads a draw that serialize() has written, maybe long ago: items that the game no longer has are left out.
std::optional<GachaDraw> GachaDraw::parse(const std::string& text) {
    const value json = engine::parseJson(text);
    GachaDraw draw{.kind = Kind(readNumber(json, "kind")),
                   .gachaId = readNumber(json, "gacha"),
                   .coinType = CoinType(readNumber(json, "coinType")),
                   .stepCount = readNumber(json, "stepCount"),
                   .drawnAt = readNumber<std::int64_t>(json, "drawnAt")};
    for (const value& entry : readList(json, "items")) {
        const std::optional<GachaItemDTO> item = parseItem(entry);
        if (item) draw.items.push_back(*item);
    }
    for (const value& entry : readList(json, "bonuses")) draw.bonuses.push_back(parseBonus(entry));
    const bool isKnownKind = draw.kind >= Kind::Single && draw.kind <= Kind::Step;
    if (draw.items.empty() || !isKnownKind) return std::nullopt;
    return draw;
}

// ---- Paying for a draw ----

std::vector<BonusItemDTO> GachaService::getBonusesOf(const GachaDraw& draw) const {
    if (draw.kind != Kind::Step) return getGachaBonusDTOList(draw.gachaId, draw.kind == Kind::Ten);
    for (const StepGachaBaseEntity& step : getStepUpGachaBaseInfoList(draw.gachaId))
        if (step.step_count == draw.stepCount) return getStepGachaBonusItemInfoList(step.id);
    return {};
}

static int getStepCode(int gachaId, int stepCount) { return ItemCode::StepGacha + 100'000 * stepCount + gachaId; }

// `yields` is for the server; grant() reads `draw`.
static CoinPurchase toPurchase(const GachaDraw& draw) {
    CoinPurchase purchase;
    purchase.itemCode = draw.kind == Kind::Step ? getStepCode(draw.gachaId, draw.stepCount) : draw.gachaId;
    for (const GachaItemDTO& item : draw.items) purchase.yields.push_back({.code = getServerItemId(item)});
    purchase.draw = draw.serialize();
    return purchase;
}

static bool hasDrawOfKind(int gachaId, Kind kind) {
    switch (kind) {
    case Kind::Single: return true;
    case Kind::Daily: return gachas()->canStartDailyGacha(gachaId);
    case Kind::Ten: return gachas()->hasTenDraws(gachas()->getGacha(gachaId));
    case Kind::Step: return gachas()->shouldOpenStepUpGacha(gachaId);
    }
    return false;
}

// Called when the player has agreed to pay for a draw. The items are drawn now, but the player gets them only when
// CoinService has taken the price of the returned purchase.
std::optional<CoinPurchase> GachaService::drawGacha(int gachaId, Kind kind) {
    const bool isOpen = std::ranges::count(getActiveGachaList(), gachaId, &GachaBaseEntity::id) > 0;
    if (!isOpen || !hasDrawOfKind(gachaId, kind)) return std::nullopt;
    // A step-up gacha has a fixed order of draws, its steps, each with its own price and odds.
    const auto step = kind == Kind::Step ? getCurrentStep(gachaId) : std::nullopt;
    const Items all = step ? getStepGachaItemInfoList(gachaId) : getGachaItemInfoList(gachaId);
    GachaDraw draw{.kind = kind,
                   .gachaId = gachaId,
                   .items = selectItems(gachaId, kind, all),
                   .stepCount = step ? step->step_count : 0,
                   .drawnAt = PWUtils::TimeUtil::getNow()};
    if (draw.items.empty()) return std::nullopt;
    draw.bonuses = getBonusesOf(draw);
    return toPurchase(draw);
}

static bool isPaidCoinsOnly(const GachaDraw& draw) {
    return draw.kind == Kind::Daily && gachas()->haveDailyPCoinGacha(gachas()->getGacha(draw.gachaId));
}

static int countSingleDraws(int gachaId) {
    auto isSingle = [=](auto& item) { return item.gacha_id == gachaId && item.gacha_type != DrawnItem::Ten; };
    return static_cast<int>(rowsWhere<DrawnItem>(isSingle).size());
}

static int countTenDraws(int gachaId) { return game()->_playerGachaHistoryMap.find(gachaId)->gacha10Count; }

// docs/activity.md lists the events.
static void reportToAnalytics(const GachaDraw& draw) {
    const std::string id = std::to_string(draw.gachaId);
    switch (draw.kind) {
    case Kind::Step:
        CommonService::sendEvent("gachaType_" + id + "_Step", std::to_string(draw.stepCount));
        CommonService::sendEvent("useCoin", "gacha");  // for the other kinds, CoinService reports this
        break;
    case Kind::Ten:
        CommonService::sendEvent("gachaType_" + id, "10");
        CommonService::sendEvent("gachaCount_" + id + "_10", std::to_string(countTenDraws(draw.gachaId)));
        break;
    case Kind::Daily:
    case Kind::Single:
        if (isPaidCoinsOnly(draw)) CommonService::sendEvent("gachaType_" + id + "_PCoinOnly", "1");
        CommonService::sendEvent("gachaType_" + id, "1");
        CommonService::sendEvent("gachaCount_" + id, std::to_string(countSingleDraws(draw.gachaId)));
        break;
    }
}

static int toHistoryType(Kind kind) {
    if (kind == Kind::Ten) return DrawnItem::Ten;
    if (kind == Kind::Step) return DrawnItem::Step;
    return DrawnItem::Single;
}

// Gives the player a drawn item, and adds it to the history of draws. Also updates `item`, which the gacha's scene
// shows.
static void grantItem(GachaItemDTO& item, const GachaDraw& draw) {
    const int id = item.getCommonMakeOverItemEntity().id;
    item.isNewItem = !shop()->isOwned(item);
    shop()->earn(item.type, id);
    // Read after earn(), so that the item's count includes this copy.
    item.setRoomItem(ZutaUtils::DataUtil::getMOItem(item.type, id));
    PlayerDAO<DrawnItem>::getInstance()->addRecord({.gacha_id = draw.gachaId,
                                                    .gacha_type = toHistoryType(draw.kind),
                                                    .item_type = static_cast<int>(item.type),
                                                    .item_id = id,
                                                    .created_at = PWUtils::TimeUtil::getNow(),
                                                    .step_phase = draw.stepCount});
}

static void grantBonuses(const GachaDraw& draw) {
    const auto reason = draw.kind == Kind::Step ? tamberlink::GCoinID::StepGacha : tamberlink::GCoinID::Gacha;
    for (const BonusItemDTO& bonus : draw.bonuses) game()->getGiftBoxSvc()->addGift(reason, bonus, bonus.text);
}

// If the payment took until the next day, the player can make that day's draw, too.
static void markDailyDrawn(PlayerGachaHistoryEntity& history, std::int64_t drawnAt) {
    history.has_purchased_daily_gacha = true;
    history.daily_drawn_at = std::max(history.daily_drawn_at, drawnAt);
    game()->clearDailyGachaFlgs();  // resets `has_purchased_daily_gacha` if the draw was made before today
}

// Notes a paid draw in the player's history of this gacha, on which the next draws depend: a daily draw is used up for
// today, a step-up gacha goes on with its next step, and a campaign can guarantee more in the n-th draw of ten.
static void updateHistory(const GachaDraw& draw) {
    auto& histories = game()->_playerGachaHistoryMap;
    histories.add({.id = draw.gachaId});  // has no effect if there is a history already
    PlayerGachaHistoryEntity& history = *histories.find(draw.gachaId);
    if (draw.kind == Kind::Daily) markDailyDrawn(history, draw.drawnAt);
    if (draw.kind == Kind::Ten) ++history.gacha10Count;
    // The maximum: the game may learn late that an earlier step was paid, which must not set the player back.
    if (draw.kind == Kind::Step) history.stepGachaCount = std::max(history.stepGachaCount, draw.stepCount);
    histories.save();
}

static void recordDraw(const GachaDraw& draw) {
    updateHistory(draw);
    reportToAnalytics(draw);
    // Lets the player see the draw later, as the gacha's scene may be closed by now.
    PlayerDAO<PlayerUnseenDealEntity>::getInstance()->addRecord({.draw = draw.serialize()});
}

// Called once the player has paid for the draw, maybe after a restart: so the items come from a stored text.
void GachaService::grant(const std::string& storedDraw, CoinType coinType) {
    std::optional<GachaDraw> draw = GachaDraw::parse(storedDraw);
    if (!draw) {  // only this text names the items, so there is nothing to grant
        engine::logError("This paid draw cannot be read: %s", storedDraw.c_str());
        return;
    }
    draw->coinType = coinType;
    for (GachaItemDTO& item : draw->items) grantItem(item, *draw);
    if (draw->bonuses.empty()) draw->bonuses = getBonusesOf(*draw);  // older versions did not store them
    grantBonuses(*draw);
    recordDraw(*draw);
    lastDraw = *draw;  // for the gacha's scene, which shows the items
    engine::dispatchEvent(GameEvent::updateMenuNewIcon);
}

// ---- Draws that the player has not seen yet ----

bool GachaService::hasUnseenDraw() const {
    return std::ranges::any_of(allRows<PlayerUnseenDealEntity>(),
                               [](auto& deal) { return GachaDraw::parse(deal.draw).has_value(); });
}

// A paid draw counts as unseen until the gacha's scene has shown it, even after a restart.
bool GachaService::loadOldestUnseenDraw() {
    // The rows are in the order of payment.
    for (const PlayerUnseenDealEntity& deal : allRows<PlayerUnseenDealEntity>()) {
        const std::optional<GachaDraw> draw = GachaDraw::parse(deal.draw);
        if (!draw) continue;  // the table also has packs of coins
        lastDraw = *draw;
        _shownDraw = deal.id;  // for markDrawSeen()
        return true;
    }
    return false;
}

void GachaService::markDrawSeen() {
    lastDraw.bonuses.clear();
    markPurchaseSeen(_shownDraw);
    _shownDraw = 0;
}

void GachaService::markPurchaseSeen(int id) {
    PlayerDAO<PlayerUnseenDealEntity>::getInstance()->deleteBySentence("id = ?", {std::to_string(id)});
    // The data that was uploaded for a move still has this entry: the other phone would show it again.
    DataMigrationService::getInstance()->markUploadOutdated();
}

// ---- History ----

std::vector<GachaHistoryDTO> GachaService::getDrawHistory() const {
    const std::vector<DrawnItem> drawn = allRows<DrawnItem>();
    const int maxItems = std::max(game()->getCommonParam().gacha_history_amount, 0);
    std::vector<GachaHistoryDTO> latest;
    for (const DrawnItem& row : drawn | std::views::reverse) {
        if (std::ssize(latest) >= maxItems) break;
        const auto item = ZutaUtils::DataUtil::getMOItem(static_cast<MakeOverItemType>(row.item_type), row.item_id);
        const bool isWithdrawn = item.getCommonMakeOverItemEntity().id == 0;
        if (!isWithdrawn) latest.push_back({getGacha(row.gacha_id).name, item, row});
    }
    return latest;
}
