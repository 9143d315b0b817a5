#include "Service/Shop/GachaService.h"
#include "DataModel/Room/RoomParamEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/GachaItemEntity.h"
#include "DataModel/Shop/PlayerGachaHistoryEntity.h"
#include "DataModel/Shop/StepGachaItemProbEntity.h"
#include "Service/Event/EventService.h"
#include "Service/Game/DataUtil.h"
#include "Service/OpenRows.h"
#include <algorithm>

using Items = std::vector<GachaItemDTO>;

static auto& histories() { return game()->_playerGachaHistoryMap; }

// ---- What is offered ----

GachaBaseEntity GachaService::getGacha(int gachaId) const { return rowOrBlank<GachaBaseEntity>(gachaId); }

// The gachas that are open now, including the gacha of the present event, in the order in which the shop shows them.
std::vector<GachaBaseEntity> GachaService::getActiveGachaList() const {
    // The gacha of an event has no schedule of its own: it is open as long as the event is.
    auto gachas = openRowsWhere<GachaBaseEntity>([](auto& gacha) { return gacha.type < GachaType::Event; });
    const EventBaseEntity event = events()->getEventInfo(events()->getOpenEventId());
    const bool hasEventGacha = event.id != 0 && event.kind().hasGacha;
    const auto eventGacha = hasEventGacha ? rowById<GachaBaseEntity>(event.gacha_id) : std::nullopt;
    if (eventGacha && game()->hasFileOf(*eventGacha)) {  // else this version of the app cannot show it
        const bool isListed = std::ranges::count(gachas, eventGacha->id, &GachaBaseEntity::id) > 0;
        if (!isListed) gachas.push_back(*eventGacha);
    }
    std::ranges::stable_sort(gachas, std::less(), &GachaBaseEntity::priority);
    return gachas;
}

void GachaService::updatePlayerGachaHistoryToComfirmed(const std::vector<GachaBaseEntity>& seen) {
    for (const GachaBaseEntity& gacha : seen) {
        histories().add({.id = gacha.id});  // has no effect if there is a history already
        histories().find(gacha.id)->isNew = false;
    }
    histories().save();
}

static std::vector<GachaItemEntity> getOpenItems(int gachaId) {
    return openRowsWhere<GachaItemEntity>([gachaId](const GachaItemEntity& row) {
        if (row.gacha_id != gachaId) return false;
        const auto item = ZutaUtils::DataUtil::getMOItem(MakeOverItemType(row.item_type), row.item_id);
        return ZutaUtils::DataUtil::isAvailable(item);
    });
}

// Returns the items with their odds in per cent. `weight` tells how likely an item is, compared with the others.
template <class Weight> static Items withOdds(const std::vector<GachaItemEntity>& rows, Weight weight) {
    double sum = 0;
    for (const GachaItemEntity& row : rows) sum += weight(row);
    const double toPercent = sum > 0 ? 100 / sum : 0;
    Items items;
    for (const GachaItemEntity& row : rows) {
        GachaItemDTO& item = items.emplace_back(
            ZutaUtils::DataUtil::getPrize(static_cast<MakeOverItemType>(row.item_type), row.item_id));
        item.gachaItemId = row.id;
        item.percent = static_cast<float>(weight(row) * toPercent);
        // The odds when a draw guarantees the item. They need not add up to 100.
        item.guaranteePercent = static_cast<float>(row.guarantee_prob * toPercent);
        item.isGacha10Target = row.gacha10_target != 0;
        item.isEventItem = row.is_event_gacha_item;
    }
    return items;
}

Items GachaService::getGachaItemInfoList(int gachaId) const {
    return withOdds(getOpenItems(gachaId), [](auto& item) { return item.prob; });
}

// A draw of ten guarantees one item from a certain group. With `isGacha10Target`, returns the ids of the furniture in
// this group, otherwise the ids of the gacha's other furniture.
std::vector<int> GachaService::getFurnitureIdList(int gachaId, bool isGacha10Target) const {
    std::vector<int> ids;
    for (const GachaItemEntity& item : getOpenItems(gachaId)) {
        const bool isFurniture = MakeOverItemType(item.item_type) == MakeOverItemType::Furniture;
        const bool isTarget = item.gacha10_target != 0;
        if (isFurniture && isTarget == isGacha10Target) ids.push_back(item.item_id);
    }
    return ids;
}

int GachaService::getNextEventFactor(int gachaId) const { return getGacha(gachaId).next_event_factor_rarity; }

// ---- Step-up gachas ----

std::vector<StepGachaBaseEntity> GachaService::getStepUpGachaBaseInfoList(int gachaId) const {
    return openRowsWhere<StepGachaBaseEntity>([=](auto& step) { return step.gacha_id == gachaId; });
}

// The step of a step-up gacha that the player can draw next. Returns nullopt after the last step, and for other gachas.
std::optional<StepGachaBaseEntity> GachaService::getCurrentStep(int gachaId) const {
    const PlayerGachaHistoryEntity* history = histories().find(gachaId);
    if (!history) return std::nullopt;  // the shop adds a history when it lists the gacha, before the first draw
    const int nextStep = history->stepGachaCount + 1;
    for (const StepGachaBaseEntity& step : getStepUpGachaBaseInfoList(gachaId))
        if (step.step_count == nextStep) return step;
    return std::nullopt;
}

// How likely each item is in this step of a step-up gacha, by the id of the item's row in gacha_item.
static std::map<int, double> getStepWeights(int stepCount) {
    std::map<int, double> weights;
    for (const StepGachaItemProbEntity& row : allRows<StepGachaItemProbEntity>())
        if (row.step_count == stepCount) weights.emplace(row.gacha_item_id, row.step_item_prob);
    return weights;
}

// The items of a step-up gacha, with their odds in the step that the player can draw next. A step may have odds of its
// own. Otherwise the gacha's usual odds apply.
Items GachaService::getStepGachaItemInfoList(int gachaId) const {
    const auto step = getCurrentStep(gachaId);
    constexpr float usualOdds = 1;
    // A rate above 1 means that this step has odds of its own, which are in another table.
    const bool hasOwnOdds = step && step->gacha_prob_rate > usualOdds;
    if (!hasOwnOdds) return getGachaItemInfoList(gachaId);
    const std::map<int, double> weights = getStepWeights(step->step_count);
    const Items items = withOdds(getOpenItems(gachaId), [&weights](const GachaItemEntity& item) {
        const auto weight = weights.find(item.id);
        return weight == weights.end() ? 0 : weight->second;
    });
    // If the master data has no odds for this step, no item could be drawn.
    const bool canDrawAny = std::ranges::any_of(items, [](const GachaItemDTO& item) { return item.percent > 0; });
    return canDrawAny ? items : getGachaItemInfoList(gachaId);
}

// ---- A character who tells the player how few coins are missing for a draw ----

// Whether the player lacks only a few coins for this price.
static bool isPriceAlmostAffordable(int price) {
    const int lacking = coins()->getShares(price).lacking;
    return lacking > 0 && lacking <= game()->getRoomParam().purchase_coin_appeal_count;
}

// Whether the player lacks only a few coins for a draw from the gacha.
static bool isAlmostAffordable(const GachaBaseEntity& gacha) {
    const PlayerGachaHistoryEntity* history = histories().find(gacha.id);
    if (!coins()->isCoinCountCached() || !history) return false;
    // From a gacha of this type, the player can draw only once a day.
    const bool isSoldOutToday = gacha.type == GachaType::Premiere && history->has_purchased_daily_gacha;
    if (isSoldOutToday) return false;
    return isPriceAlmostAffordable(gacha.coin) || isPriceAlmostAffordable(gacha.coin_10);
}

// Called each time the player looks at a gacha. Returns whether a character now tells the player how few coins are
// missing for a draw. The character appears only at every n-th look, so each call is counted.
bool GachaService::canShowCharaAppeal(const GachaBaseEntity& gacha) {
    if (!isAlmostAffordable(gacha)) return false;
    int& looks = histories().find(gacha.id)->nonpurchasable_status_display_count;
    ++looks;
    histories().save();
    const int interval = game()->getRoomParam().purchase_coin_appeal_interval;
    return interval > 0 && looks % interval == 0;
}

void GachaService::resetNonpurchasableDisplayCount(int gachaId) {
    PlayerGachaHistoryEntity* history = histories().find(gachaId);
    if (!history) return;
    // The next look at the gacha raises this count to 0, and then the character appears.
    history->nonpurchasable_status_display_count = -1;
    histories().save();
}
