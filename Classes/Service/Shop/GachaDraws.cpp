// GachaService: what the draws give, the order in which it is shown, and what a paid draw changes.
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
#include "Utils/Draw.h"
#include "Utils/TextNumberJson.h"
#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include <ranges>

using enum GachaSelectedType;
using Items = std::vector<GachaItemDTO>;
using Kind = GachaDraw::Kind;
using DrawnItem = PlayerGachaItemHistoryEntity;
using ZutaUtils::ServerUtil::getServerItemId;

// ---- Choosing ----

// Adds `count` items, drawn from `pool` by their odds. An empty pool gives none.
static void addDrawn(Items& drawn, GachaSelectedType slot, int count, const Items& pool) {
    auto weight = [slot](auto& item) { return slot == Guaranteed ? item.guaranteePercent : item.percent; };
    for (int i = 0; i < count; ++i) {
        const GachaItemDTO* item = Draw::weighted(pool, weight);
        if (!item) continue;
        drawn.push_back(*item);
        drawn.back().selectedType = slot;
    }
}

template <class Wanted> static Items itemsWhere(Items items, Wanted wanted) {
    std::erase_if(items, [&](const GachaItemDTO& item) { return !wanted(item); });
    return items;
}

// A campaign or a step may limit its guarantee to the event's items (scope 1).
static bool isInScope(const GachaItemDTO& item, int scope) { return scope != 1 || item.isEventItem; }
static bool isRarity(int rarity) { return rarity >= 0 && rarity <= 3; }
static constexpr int mostBonusItems = 9;  // of ten draws, as one item is guaranteed anyway

// One item of the guaranteed rarity, then those of a campaign's bonus, then any items. Where no item fits a promise,
// any takes its place.
static Items drawTen(const Items& all, int guaranteedRarity, const Gacha10BonusEntity& bonus) {
    const Items guaranteed =
        itemsWhere(all, [&](auto& item) { return item.isGacha10Target && item.getRarity() >= guaranteedRarity; });
    const bool isAnyRarity = bonus.target_rarity == 0;
    const Items promised = itemsWhere(all, [&](auto& item) {
        return (isAnyRarity || item.getRarity() == bonus.target_rarity) && isInScope(item, bonus.scope_of_items);
    });
    const bool hasBonus = bonus.target_count <= mostBonusItems && isRarity(bonus.target_rarity);
    Items drawn;
    addDrawn(drawn, Guaranteed, 1, guaranteed);
    if (hasBonus) addDrawn(drawn, Bonus, bonus.target_count, promised);
    addDrawn(drawn, Normal, 10 - static_cast<int>(drawn.size()), all);
    return drawn;
}

// A step promises either some items of a rarity, or better odds (gacha_prob_rate) for all.
static Items drawStep(const Items& all, const StepGachaBaseEntity& step) {
    const int promisedCount = step.gacha_prob_rate > 1 ? 0 : std::max(step.target_count, 0);
    if (!isRarity(step.target_rarity) || promisedCount > mostBonusItems) return {};
    const Items promised = itemsWhere(all, [&](auto& item) {
        return item.getRarity() == step.target_rarity && isInScope(item, step.scope_of_items);
    });
    Items drawn;
    addDrawn(drawn, StepTarget, promisedCount, promised);
    addDrawn(drawn, Normal, step.gacha_count_at_once - static_cast<int>(drawn.size()), all);
    return drawn;
}

// Orders the items by rising rarity, but the best one comes last: the rarest of those that ten draws can guarantee, or
// else of all.
static void sortForShow(Items& drawn) {
    Draw::shuffle(drawn);
    std::ranges::stable_sort(drawn, {}, &GachaItemDTO::getRarity);
    auto value = [](auto& item) { return std::pair(item.isGacha10Target, item.getRarity()); };
    const auto best = std::ranges::max_element(drawn, {}, value);
    if (best != drawn.end()) std::rotate(best, best + 1, drawn.end());
}

Items GachaService::selectItems(int gachaId, Kind kind, const Items& all) const {
    Items drawn;
    if (kind == Kind::Ten) {
        auto gacha = getGacha(gachaId);
        auto bonuses = getGacha10BonusInfo(gachaId);
        drawn = drawTen(all, gacha.gacha10_rarity, bonuses.empty() ? Gacha10BonusEntity() : bonuses.front());
    } else if (kind == Kind::Step) {
        if (auto step = getCurrentStep(gachaId)) drawn = drawStep(all, *step);
    } else {
        addDrawn(drawn, Normal, 1, all);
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

std::optional<Gacha10BonusEntity> GachaService::getTenDrawPromise(int gachaId) const {
    auto bonuses = getGacha10BonusInfo(gachaId);
    if (bonuses.empty() || bonuses.front().target_count <= 0) return std::nullopt;
    return bonuses.front();
}

bool GachaService::canStartDailyGacha(int gachaId) const {
    const PlayerGachaHistoryEntity* history = game()->_playerGachaHistoryMap.find(gachaId);
    return history && !history->has_purchased_daily_gacha;
}

// ---- A draw as a text ----

using picojson::value;
static value number(int number) { return value(static_cast<double>(number)); }
template <class Number = int> static Number numberIn(const value& json, const char* name) {
    const value& number = TextNumberJson::member(json, name);
    return number.is<double>() ? static_cast<Number>(number.get<double>()) : 0;
}
static picojson::array listIn(const value& json, const char* name) {
    const value& list = TextNumberJson::member(json, name);
    return list.is<picojson::array>() ? list.get<picojson::array>() : picojson::array();
}

std::string GachaDraw::serialize() const {
    picojson::array things, gifts;
    for (const GachaItemDTO& item : items)
        things.emplace_back(picojson::object{{"code", number(getServerItemId(item))},
                                             {"slot", number(static_cast<int>(item.selectedType))},
                                             {"isNew", value(item.isNewItem)}});
    for (const BonusItemDTO& bonus : bonuses)
        gifts.emplace_back(picojson::object{
            {"type", value(bonus.item_type)}, {"param", number(bonus.param)}, {"text", value(bonus.text)}});
    return value(picojson::object{{"kind", number(static_cast<int>(kind))},
                                  {"gacha", number(gachaId)},
                                  {"stepCount", number(stepCount)},
                                  {"drawnAt", value(static_cast<double>(drawnAt))},
                                  {"coinType", number(static_cast<int>(coinType))},
                                  {"items", value(things)},
                                  {"bonuses", value(gifts)}})
        .serialize();
}

// The items are the player's even if the gacha has closed since.
std::optional<GachaDraw> GachaDraw::parse(const std::string& text) {
    const value json = engine::parseJson(text);
    GachaDraw draw{.kind = Kind(numberIn(json, "kind")),
                   .gachaId = numberIn(json, "gacha"),
                   .coinType = CoinType(numberIn(json, "coinType")),
                   .stepCount = numberIn(json, "stepCount"),
                   .drawnAt = numberIn<std::int64_t>(json, "drawnAt")};
    for (const value& thing : listIn(json, "items")) {
        auto [type, id] = ZutaUtils::ServerUtil::getThing(numberIn(thing, "code"));
        auto drawn = ZutaUtils::DataUtil::getMOItem(type, id);
        if (drawn.getCommonMakeOverItemEntity().id == 0) continue;  // it has been withdrawn since
        GachaItemDTO& item = draw.items.emplace_back(drawn);
        item.selectedType = GachaSelectedType(numberIn(thing, "slot"));
        item.isNewItem = TextNumberJson::member(thing, "isNew").evaluate_as_boolean();
    }
    for (const value& gift : listIn(json, "bonuses")) {
        CommonItemEntity item;
        item.item_type = TextNumberJson::member(gift, "type").to_str();
        item.param = numberIn(gift, "param");
        draw.bonuses.push_back(ZutaUtils::DataUtil::getBonusItem(item));
        draw.bonuses.back().text = TextNumberJson::member(gift, "text").to_str();
    }
    if (draw.items.empty() || draw.kind < Kind::Single || draw.kind > Kind::Step) return std::nullopt;
    return draw;
}

// ---- Paying for a draw ----

std::vector<BonusItemDTO> GachaService::getBonusesOf(const GachaDraw& draw) const {
    if (draw.kind != Kind::Step) return getGachaBonusDTOList(draw.gachaId, draw.kind == Kind::Ten);
    for (const StepGachaBaseEntity& step : getStepUpGachaBaseInfoList(draw.gachaId))
        if (step.step_count == draw.stepCount) return getStepGachaBonusItemInfoList(step.id);
    return {};
}

std::optional<CoinPurchase> GachaService::drawGacha(int gachaId, Kind kind) {
    if (std::ranges::count(getActiveGachaList(), gachaId, &GachaBaseEntity::id) == 0) return std::nullopt;
    if (kind == Kind::Daily && !canStartDailyGacha(gachaId)) return std::nullopt;
    if (kind == Kind::Ten && !hasTenDraws(getGacha(gachaId))) return std::nullopt;
    auto step = kind == Kind::Step ? getCurrentStep(gachaId) : std::nullopt;
    auto all = step ? getStepGachaItemInfoList(gachaId) : getGachaItemInfoList(gachaId);
    GachaDraw draw{.kind = kind,
                   .gachaId = gachaId,
                   .items = selectItems(gachaId, kind, all),
                   .stepCount = step ? step->step_count : 0,
                   .drawnAt = PWUtils::TimeUtil::getNow()};
    if (draw.items.empty()) return std::nullopt;
    draw.bonuses = getBonusesOf(draw);

    CoinPurchase purchase;
    purchase.itemCode = gachaId + (step ? ItemCode::StepGacha + 100'000 * step->step_count : 0);
    for (const GachaItemDTO& item : draw.items) purchase.yields.push_back({.code = getServerItemId(item)});
    purchase.draw = draw.serialize();
    return purchase;
}

static int countSingleDraws(int gachaId) {
    auto isSingle = [=](auto& item) { return item.gacha_id == gachaId && item.gacha_type != DrawnItem::Ten; };
    return static_cast<int>(rowsWhere<DrawnItem>(isSingle).size());
}

static void reportToAnalytics(const GachaDraw& draw, int tenCount) {
    std::string id = std::to_string(draw.gachaId), type = "gachaType_" + id, count = "gachaCount_" + id;
    if (draw.kind == Kind::Step) {
        CommonService::sendEvent(type + "_Step", std::to_string(draw.stepCount));
        CommonService::sendEvent("useCoin", "gacha");
    } else if (draw.kind == Kind::Ten) {
        CommonService::sendEvent(type, "10");
        CommonService::sendEvent(count + "_10", std::to_string(tenCount));
    } else {
        auto gacha = rowById<GachaBaseEntity>(draw.gachaId);
        if (draw.kind == Kind::Daily && gacha && gacha->type != GachaType::Premiere)
            CommonService::sendEvent(type + "_PCoinOnly", "1");
        CommonService::sendEvent(type, "1");
        CommonService::sendEvent(count, std::to_string(countSingleDraws(draw.gachaId)));
    }
}

static int toHistoryType(Kind kind) {
    if (kind == Kind::Ten) return DrawnItem::Ten;
    if (kind == Kind::Step) return DrawnItem::Step;
    return DrawnItem::Single;
}

static void grantItem(GachaItemDTO& item, const GachaDraw& draw) {
    const int id = item.getCommonMakeOverItemEntity().id;
    item.isNewItem = !shop()->isOwned(item);
    shop()->earn(item.type, id);
    static_cast<MakeOverItemDTO&>(item) = ZutaUtils::DataUtil::getMOItem(item.type, id);  // with the new count
    PlayerDAO<DrawnItem>::getInstance()->addRecord({.gacha_id = draw.gachaId,
                                                    .gacha_type = toHistoryType(draw.kind),
                                                    .item_type = static_cast<int>(item.type),
                                                    .item_id = id,
                                                    .created_at = PWUtils::TimeUtil::getNow(),
                                                    .step_phase = draw.stepCount});
}

// Counts the draw, and returns how many times ten items were drawn from this gacha so far.
static int updateHistory(const GachaDraw& draw) {
    auto& histories = game()->_playerGachaHistoryMap;
    histories.add({.id = draw.gachaId});  // unless it is there: older versions stored none before the first draw
    PlayerGachaHistoryEntity& history = *histories.find(draw.gachaId);
    if (draw.kind == Kind::Daily) {
        history.has_purchased_daily_gacha = true;
        history.daily_drawn_at = std::max(history.daily_drawn_at, draw.drawnAt);
        game()->clearDailyGachaFlgs();  // a draw that was paid for late may be an earlier day's
    }
    if (draw.kind == Kind::Ten) ++history.gacha10Count;
    if (draw.kind == Kind::Step) history.stepGachaCount = std::max(history.stepGachaCount, draw.stepCount);
    histories.save();
    return history.gacha10Count;
}

void GachaService::grant(const std::string& storedDraw, CoinType coinType) {
    std::optional<GachaDraw> parsed = GachaDraw::parse(storedDraw);
    if (!parsed) {
        engine::logError("This paid draw cannot be read: %s", storedDraw.c_str());
        return;
    }
    GachaDraw draw = std::move(*parsed);
    draw.coinType = coinType;
    for (GachaItemDTO& item : draw.items) grantItem(item, draw);
    if (draw.bonuses.empty()) draw.bonuses = getBonusesOf(draw);  // older versions stored none yet
    const auto reason = draw.kind == Kind::Step ? tamberlink::GCoinID::StepGacha : tamberlink::GCoinID::Gacha;
    for (const BonusItemDTO& bonus : draw.bonuses) game()->getGiftBoxSvc()->addGift(reason, bonus, bonus.text);
    const int tenCount = updateHistory(draw);
    reportToAnalytics(draw, tenCount);
    PlayerDAO<PlayerUnseenDealEntity>::getInstance()->addRecord({.draw = draw.serialize()});
    lastDraw = std::move(draw);
    engine::dispatchEvent(GameEvent::updateMenuNewIcon);  // the player may have left the shop
}

// ---- Draws that wait to be seen ----

bool GachaService::hasUnseenDraw() const {
    return std::ranges::any_of(allRows<PlayerUnseenDealEntity>(),
                               [](auto& deal) { return GachaDraw::parse(deal.draw).has_value(); });
}

bool GachaService::takeUpUnseenDraw() {
    for (const auto& deal : allRows<PlayerUnseenDealEntity>()) {
        auto draw = GachaDraw::parse(deal.draw);
        if (!draw) continue;
        lastDraw = std::move(*draw);
        _unseenDraw = deal.id;
        return true;
    }
    return false;
}

void GachaService::setDrawSeen() {
    lastDraw.bonuses.clear();
    forgetUnseen(std::exchange(_unseenDraw, 0));
}

void GachaService::forgetUnseen(int id) {
    PlayerDAO<PlayerUnseenDealEntity>::getInstance()->deleteBySentence("id = ?", {std::to_string(id)});
    DataMigrationService::getInstance()->markUploadOutdated();  // else the next phone would show it once more
}

// ---- History ----

std::vector<GachaHistoryDTO> GachaService::getDrawHistory() const {
    const auto& drawn = allRows<DrawnItem>();
    int most = std::max(game()->getCommonParam().gacha_history_amount, 0);
    std::vector<GachaHistoryDTO> latest;
    for (const DrawnItem& row : drawn | std::views::reverse) {
        if (std::ssize(latest) >= most) break;
        auto item = ZutaUtils::DataUtil::getMOItem(static_cast<MakeOverItemType>(row.item_type), row.item_id);
        const bool isWithdrawn = item.getCommonMakeOverItemEntity().id == 0;
        if (!isWithdrawn) latest.push_back({getGacha(row.gacha_id).name, item, row});
    }
    return latest;
}
