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

// nullopt: there is none, or this version of the app cannot show it.
static std::optional<GachaBaseEntity> getEventGacha() {
    const EventBaseEntity event = events()->getEventInfo(events()->getOpenEventId());
    if (event.id == 0 || !event.kind().hasGacha) return std::nullopt;
    const auto gacha = rowById<GachaBaseEntity>(event.gacha_id);
    return gacha && game()->hasFileOf(*gacha) ? gacha : std::nullopt;
}

std::vector<GachaBaseEntity> GachaService::getActiveGachaList() const {
    // A gacha of the type Event is only open during its event: see below. Higher types need a newer app.
    auto gachas = openRowsWhere<GachaBaseEntity>([](auto& gacha) { return gacha.type < GachaType::Event; });
    const std::optional<GachaBaseEntity> eventGacha = getEventGacha();
    if (eventGacha) {
        // An event may also use an ordinary gacha, which is in the list already if it is open now.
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

static GachaItemDTO toGachaItem(const GachaItemEntity& row) {
    GachaItemDTO item(ZutaUtils::DataUtil::getPrize(static_cast<MakeOverItemType>(row.item_type), row.item_id));
    item.gachaItemId = row.id;
    item.isGacha10Target = row.gacha10_target != 0;
    item.isEventItem = row.is_event_gacha_item;
    return item;
}

// The player can look up the odds in per cent. The rows only have weights: 1 and 3 mean 25 and 75 per cent.
static Items withOdds(const std::vector<GachaItemEntity>& rows) {
    double sum = 0;
    for (const GachaItemEntity& row : rows) sum += row.prob;
    const double toPercent = sum > 0 ? 100 / sum : 0;
    Items items;
    for (const GachaItemEntity& row : rows) {
        GachaItemDTO& item = items.emplace_back(toGachaItem(row));
        item.percent = static_cast<float>(row.prob * toPercent);
        // For the guaranteed item in a draw of ten. Despite its name, this is no percentage, but a weight: a draw only
        // compares it with those of the other items, so it does not matter by what all of them are multiplied.
        item.guaranteePercent = static_cast<float>(row.guarantee_prob * toPercent);
    }
    return items;
}

Items GachaService::getGachaItemInfoList(int gachaId) const { return withOdds(getOpenItems(gachaId)); }

std::vector<int> GachaService::getFurnitureIdList(int gachaId, bool isGacha10Target) const {
    std::vector<int> ids;
    for (const GachaItemEntity& item : getOpenItems(gachaId)) {
        const bool isFurniture = MakeOverItemType(item.item_type) == MakeOverItemType::Furniture;
        const bool isTarget = item.gacha10_target != 0;  // a draw of ten guarantees one such item
        if (isFurniture && isTarget == isGacha10Target) ids.push_back(item.item_id);
    }
    return ids;
}

int GachaService::getNextEventFactor(int gachaId) const { return getGacha(gachaId).next_event_factor_rarity; }

// ---- Step-up gachas ----

std::vector<StepGachaBaseEntity> GachaService::getStepUpGachaBaseInfoList(int gachaId) const {
    return openRowsWhere<StepGachaBaseEntity>([=](auto& step) { return step.gacha_id == gachaId; });
}

// The player's next draw from a step-up gacha, where each draw has its own price and odds.
std::optional<StepGachaBaseEntity> GachaService::getCurrentStep(int gachaId) const {
    const PlayerGachaHistoryEntity* history = histories().find(gachaId);
    if (!history) return std::nullopt;  // no history yet: the shop has not listed this gacha
    const int nextStep = history->stepGachaCount + 1;
    for (const StepGachaBaseEntity& step : getStepUpGachaBaseInfoList(gachaId))
        if (step.step_count == nextStep) return step;
    return std::nullopt;
}

static std::map<int, double> getStepWeights(int stepCount) {
    std::map<int, double> weights;
    for (const StepGachaItemProbEntity& row : allRows<StepGachaItemProbEntity>())
        if (row.step_count == stepCount) weights.emplace(row.gacha_item_id, row.step_item_prob);
    return weights;
}

// In a step-up gacha, each draw is a step. This step, the one with the number `stepCount`, has odds of its own, which
// favour rare items.
static Items getItemsWithStepOdds(int gachaId, int stepCount) {
    const std::map<int, double> weights = getStepWeights(stepCount);
    std::vector<GachaItemEntity> rows = getOpenItems(gachaId);
    for (GachaItemEntity& row : rows) {
        const auto weight = weights.find(row.id);
        row.prob = weight == weights.end() ? 0 : weight->second;  // 0: listed, but never drawn at this step
    }
    return withOdds(rows);
}

// Lists the items with the odds of the player's next draw, which may differ from those of the last one.
Items GachaService::getStepGachaItemInfoList(int gachaId) const {
    const std::optional<StepGachaBaseEntity> step = getCurrentStep(gachaId);
    if (step && step->hasBetterOdds()) {
        const Items items = getItemsWithStepOdds(gachaId, step->step_count);
        const bool canDrawAny = std::ranges::any_of(items, [](const GachaItemDTO& item) { return item.percent > 0; });
        if (canDrawAny) return items;  // else the master data lacks the odds of this step
    }
    return getGachaItemInfoList(gachaId);
}

// ---- A character who tells the player how few coins are missing for a draw ----

static bool isPriceAlmostAffordable(int price) {
    const int lacking = coins()->getShares(price).lacking;
    return lacking > 0 && lacking <= game()->getRoomParam().purchase_coin_appeal_count;
}

static bool isAlmostAffordable(const GachaBaseEntity& gacha, const PlayerGachaHistoryEntity& history) {
    if (!coins()->isCoinCountCached()) return false;
    // This type allows one draw a day.
    const bool isSoldOutToday = gacha.type == GachaType::Premiere && history.has_purchased_daily_gacha;
    if (isSoldOutToday) return false;
    return isPriceAlmostAffordable(gacha.coin) || isPriceAlmostAffordable(gacha.coin_10);
}

// When the player lacks only a few coins for a draw, a character in the shop sometimes says so. Despite its name, this
// function also keeps count of such moments, and returns true only at every n-th one: then she appears.
bool GachaService::canShowCharaAppeal(const GachaBaseEntity& gacha) {
    PlayerGachaHistoryEntity* history = histories().find(gacha.id);
    if (!history) return false;
    if (!isAlmostAffordable(gacha, *history)) return false;
    int& looks = history->nonpurchasable_status_display_count;
    ++looks;
    histories().save();
    const int interval = game()->getRoomParam().purchase_coin_appeal_interval;
    return interval > 0 && looks % interval == 0;
}

void GachaService::resetNonpurchasableDisplayCount(int gachaId) {
    PlayerGachaHistoryEntity* history = histories().find(gachaId);
    if (!history) return;
    // canShowCharaAppeal() adds 1 when the player next opens the gacha. At 0, the character appears.
    history->nonpurchasable_status_display_count = -1;
    histories().save();
}
