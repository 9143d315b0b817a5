// SugorokuService: the random effects of squares, and the scenery beside them.
#include "DataModel/Board/BgEffectEntity.h"
#include "DataModel/Board/MysterySquareProbEntity.h"
#include "DataModel/Event/PlayerEventEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "Service/Board/Squares.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/OpenRows.h"
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"

bool SugorokuService::canFireCharaMysteryEffect(GimmickGID gid) const {
    return squareKindOf(gid).leader == idOf(getLeadCharaType());
}

bool SugorokuService::canFireSquareEffect(GimmickGID gid) const {
    return squareKindOf(gid).leader == 0 || canFireCharaMysteryEffect(gid);
}

template <class Row> static Row drawForArea(int type, int areaId) {
    auto rows = rowsWhere<Row>([=](auto& row) {
        return row.type == type && (row.area_id == areaId || row.area_id == 0) && game()->hasFileOf(row);
    });
    const Row* drawn = Draw::any(rows);
    return drawn ? *drawn : Row();
}

LuckySquareEntity SugorokuService::getLuckySquareInfo(LuckySquareType type) const {
    const int land = events()->getIsEventMapMode() ? 0 : player().area_id;  // 0: only what all lands have
    return drawForArea<LuckySquareEntity>(static_cast<int>(type), land);
}

EventSquareEntity SugorokuService::getEventItemSquareInfo(int eventId, EventItemSquareType type) const {
    return drawForArea<EventSquareEntity>(static_cast<int>(type), events()->getProgress(eventId).area_id);
}

// The weight of an effect on the kind of board that is being played.
static float usualWeight(const MysterySquareProbEntity& effect) {
    if (!events()->getIsEventMapMode()) return effect.prob_normal;
    return dungeon()->isInDungeonMap() ? effect.prob_dungeon : effect.prob_event;
}

static std::optional<std::string> drawEffectType(int type, bool isAtJunction, bool isLastStep,
                                                 const engine::Value::Map& ownWeights) {
    auto effects = rowsWhere<MysterySquareProbEntity>([=](const MysterySquareProbEntity& effect) {
        if (effect.square_type != type) return false;
        // These two change how the walk goes on: one ends it, the other chooses the way at a junction.
        if (effect.effect_type == MysterySquareEntity::stop) return !isLastStep;
        if (effect.effect_type == MysterySquareEntity::chance) return !isLastStep && isAtJunction;
        return true;
    });
    const MysterySquareProbEntity* drawn = Draw::weighted(effects, [&](const MysterySquareProbEntity& effect) {
        auto ownWeight = ownWeights.find(effect.effect_type);
        return ownWeight == ownWeights.end() ? usualWeight(effect) : ownWeight->second.asFloat();
    });
    return drawn ? std::optional(drawn->effect_type) : std::nullopt;
}

MysterySquareEntity SugorokuService::getMysterySquareInfo(GimmickGID gid, bool isAtJunction, bool isLastStep,
                                                          const engine::Value::Map& ownWeights) const {
    const int type = squareKindOf(gid).leader;
    const std::optional<std::string> effectType = drawEffectType(type, isAtJunction, isLastStep, ownWeights);
    if (!effectType) return {};

    // An effect may have several rows, each with its own text, picture and amount.
    auto rows = rowsWhere<MysterySquareEntity>([&](const MysterySquareEntity& row) {
        return row.square_type == type && row.effect_type == *effectType && game()->hasFileOf(row);
    });
    const MysterySquareEntity* drawn = Draw::any(rows);
    if (!drawn) return {};

    MysterySquareEntity effect = *drawn;
    const bool isWalk = effect.effect_type == MysterySquareEntity::walk;
    if (isWalk) effect.param_1 = PWUtils::MathUtil::getRandomInteger(1, std::max(effect.param_1, 1));
    effect.text = PWUtils::StringUtil::fill(effect.text, {PWUtils::StringUtil::commaFormat(effect.param_1)});
    return effect;
}

// ---- What stands on the board ----

int SugorokuService::getNativeAdCount() {
    if (!_nativeAdCount) _nativeAdCount = sdkAdCount - static_cast<int>(openRows<AdBuildingEntity>().size());
    return *_nativeAdCount;
}

std::optional<AdBuildingEntity> SugorokuService::getAdBuildingInfo(int slot) const {
    auto buildings = openRowsWhere<AdBuildingEntity>([=](auto& building) { return building.tileset_order == slot; });
    return buildings.size() == 1 ? std::optional(buildings.front()) : std::nullopt;
}

std::optional<std::string> SugorokuService::getBgCsb(int group) const {
    if (group == 0) return {};
    for (const BgEffectEntity& effect : openRows<BgEffectEntity>())
        if (effect.group_id == group) return effect.csb_name;
    return {};
}
