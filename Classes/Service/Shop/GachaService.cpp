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

std::vector<GachaBaseEntity> GachaService::getActiveGachaList() const {
    auto gachas = openRowsWhere<GachaBaseEntity>([](auto& gacha) { return gacha.type < GachaType::Event; });
    if (auto event = events()->getEventInfo(events()->getOpenEventId()); event.id != 0 && event.kind().hasGacha) {
        auto gacha = rowById<GachaBaseEntity>(event.gacha_id);
        if (gacha && game()->hasFileOf(*gacha) && std::ranges::count(gachas, gacha->id, &GachaBaseEntity::id) == 0)
            gachas.push_back(*gacha);
    }
    std::ranges::stable_sort(gachas, {}, &GachaBaseEntity::priority);
    return gachas;
}

void GachaService::updatePlayerGachaHistoryToComfirmed(const std::vector<GachaBaseEntity>& seen) {
    for (const GachaBaseEntity& gacha : seen) {
        histories().add({.id = gacha.id});  // unless it is there
        histories().find(gacha.id)->isNew = false;
    }
    histories().save();
}

static std::vector<GachaItemEntity> openItems(int gachaId) {
    return openRowsWhere<GachaItemEntity>([=](auto& item) {
        using namespace ZutaUtils::DataUtil;
        return item.gacha_id == gachaId && isAvailable(getMOItem(MakeOverItemType(item.item_type), item.item_id));
    });
}

template <class Weight> static Items withChances(const std::vector<GachaItemEntity>& rows, Weight weight) {
    double sum = 0;
    for (const GachaItemEntity& row : rows) sum += weight(row);
    double toPercent = sum > 0 ? 100 / sum : 0;
    Items items;
    for (const GachaItemEntity& row : rows) {
        GachaItemDTO& item = items.emplace_back(
            ZutaUtils::DataUtil::getPrize(static_cast<MakeOverItemType>(row.item_type), row.item_id));
        item.gachaItemId = row.id;
        item.percent = static_cast<float>(weight(row) * toPercent);
        item.guaranteePercent = static_cast<float>(row.guarantee_prob * toPercent);
        item.isGacha10Target = row.gacha10_target != 0;
        item.isEventItem = row.is_event_gacha_item;
    }
    return items;
}

Items GachaService::getGachaItemInfoList(int gachaId) const {
    return withChances(openItems(gachaId), [](auto& item) { return item.prob; });
}

std::vector<int> GachaService::getFurnitureIdList(int gachaId, bool isGacha10Target) const {
    std::vector<int> ids;
    for (const GachaItemEntity& item : openItems(gachaId))
        if (MakeOverItemType(item.item_type) == MakeOverItemType::Furniture &&
            (item.gacha10_target != 0) == isGacha10Target)
            ids.push_back(item.item_id);
    return ids;
}

int GachaService::getNextEventFactor(int gachaId) const { return getGacha(gachaId).next_event_factor_rarity; }

// ---- Step-up gachas ----

std::vector<StepGachaBaseEntity> GachaService::getStepUpGachaBaseInfoList(int gachaId) const {
    return openRowsWhere<StepGachaBaseEntity>([=](auto& step) { return step.gacha_id == gachaId; });
}

std::optional<StepGachaBaseEntity> GachaService::getCurrentStep(int gachaId) const {
    if (const PlayerGachaHistoryEntity* history = histories().find(gachaId))
        for (const StepGachaBaseEntity& step : getStepUpGachaBaseInfoList(gachaId))
            if (step.step_count == history->stepGachaCount + 1) return step;
    return std::nullopt;
}

Items GachaService::getStepGachaItemInfoList(int gachaId) const {
    auto step = getCurrentStep(gachaId);
    if (!step || step->gacha_prob_rate <= 1) return getGachaItemInfoList(gachaId);
    std::map<int, double> weights;
    for (const StepGachaItemProbEntity& row : allRows<StepGachaItemProbEntity>())
        if (row.step_count == step->step_count) weights.emplace(row.gacha_item_id, row.step_item_prob);
    auto items = withChances(openItems(gachaId), [&](auto& item) {
        auto weight = weights.find(item.id);
        return weight == weights.end() ? 0 : weight->second;
    });
    bool hasOdds = std::ranges::any_of(items, [](auto& item) { return item.percent > 0; });
    return hasOdds ? items : getGachaItemInfoList(gachaId);
}

// ---- A character points out the coins that are missing ----

bool GachaService::canShowCharaAppeal(const GachaBaseEntity& gacha) {
    PlayerGachaHistoryEntity* history = histories().find(gacha.id);
    if (!coins()->isCoinCountCached() || !history) return false;
    if (gacha.type == GachaType::Premiere && history->has_purchased_daily_gacha) return false;
    auto isNearlyAffordable = [&](int price) {
        const int lacking = coins()->getShares(price).lacking;
        return lacking > 0 && lacking <= game()->getRoomParam().purchase_coin_appeal_count;
    };
    if (!isNearlyAffordable(gacha.coin) && !isNearlyAffordable(gacha.coin_10)) return false;
    int looks = ++history->nonpurchasable_status_display_count;
    histories().save();
    int interval = game()->getRoomParam().purchase_coin_appeal_interval;
    return interval > 0 && looks % interval == 0;
}

void GachaService::resetNonpurchasableDisplayCount(int gachaId) {
    PlayerGachaHistoryEntity* history = histories().find(gachaId);
    if (!history) return;
    history->nonpurchasable_status_display_count = -1;
    histories().save();
}
