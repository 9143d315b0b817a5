// SugorokuService: the random effects of squares, and the scenery beside them.
#include "DataModel/Board/BgEffectEntity.h"
#include "DataModel/Board/MysterySquareProbEntity.h"
#include "DataModel/Event/PlayerEventEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/OpenRows.h"
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"

// The character (1 to 6) of a character's mystery square; 0 for the plain mystery square.
static int squareType(GimmickGID gid) { return isCharaMystery(gid) ? charaIdOf(gid) : 0; }

bool SugorokuService::canFireCharaMysteryEffect(GimmickGID gid) const {
    return squareType(gid) == idOf(getLeadCharaType());
}

bool SugorokuService::canFireSquareEffect(GimmickGID gid) const {
    return !isCharaMystery(gid) || canFireCharaMysteryEffect(gid);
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

// Each kind of board has its own chances.
static float MysterySquareProbEntity::* chances() {
    if (!events()->getIsEventMapMode()) return &MysterySquareProbEntity::prob_normal;
    return dungeon()->isInDungeonMap() ? &MysterySquareProbEntity::prob_dungeon : &MysterySquareProbEntity::prob_event;
}

MysterySquareEntity SugorokuService::getMysterySquareInfo(GimmickGID gid, bool isAtJunction, bool isLastStep,
                                                          const engine::Value::Map& weights) const {
    int type = squareType(gid);
    auto effects = rowsWhere<MysterySquareProbEntity>([=](auto& row) {
        if (row.effect_type == MysterySquareEntity::stop && isLastStep) return false;
        if (row.effect_type == MysterySquareEntity::chance && (isLastStep || !isAtJunction)) return false;
        return row.square_type == type;
    });
    auto chance = chances();
    const auto* effect = Draw::weighted(effects, [&](const MysterySquareProbEntity& row) {
        auto own = weights.find(row.effect_type);
        return own == weights.end() ? row.*chance : own->second.asFloat();
    });
    if (!effect) return {};

    auto outcomes = rowsWhere<MysterySquareEntity>([&](auto& row) {
        return row.square_type == type && row.effect_type == effect->effect_type && game()->hasFileOf(row);
    });
    const auto* drawn = Draw::any(outcomes);
    if (!drawn) return {};
    MysterySquareEntity outcome = *drawn;
    if (outcome.effect_type == MysterySquareEntity::walk)
        outcome.param_1 = PWUtils::MathUtil::getRandomInteger(1, std::max(outcome.param_1, 1));
    outcome.text = PWUtils::StringUtil::fill(outcome.text, {PWUtils::StringUtil::commaFormat(outcome.param_1)});
    return outcome;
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
