// The part of SugorokuService for the random effects of squares, and for the scenery of the board.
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
#include "Utils/Random.h"
#include "Utils/StringUtil.h"

bool SugorokuService::canFireCharaMysteryEffect(GimmickGID gid) const {
    return squareKindOf(gid).leader == idOf(getLeadCharaType());
}

bool SugorokuService::canFireSquareEffect(GimmickGID gid) const {
    return squareKindOf(gid).leader == 0 || canFireCharaMysteryEffect(gid);
}

// Picks at random what a square gives.
template <class Row> static Row drawForArea(int type, int areaId) {
    auto rows = rowsWhere<Row>([type, areaId](const Row& row) {
        const bool isForArea = row.area_id == areaId || row.area_id == 0;  // 0: for all areas
        if (row.type != type || !isForArea) return false;
        return game()->hasFileOf(row);  // false if this version of the app lacks the row's picture
    });
    const Row* drawn = Random::oneOf(rows);
    return drawn ? *drawn : Row();
}

LuckySquareEntity SugorokuService::getLuckySquareInfo(LuckySquareType type) const {
    constexpr int noArea = 0;  // on an event's board, only rows that are for all areas can be drawn
    const int areaId = events()->getIsEventMapMode() ? noArea : player().area_id;
    return drawForArea<LuckySquareEntity>(static_cast<int>(type), areaId);
}

EventSquareEntity SugorokuService::getEventItemSquareInfo(int eventId, EventItemSquareType type) const {
    return drawForArea<EventSquareEntity>(static_cast<int>(type), events()->getProgress(eventId).area_id);
}

static float getUsualWeight(const MysterySquareProbEntity& effect) {
    if (!events()->getIsEventMapMode()) return effect.prob_normal;
    return dungeon()->isInDungeonMap() ? effect.prob_dungeon : effect.prob_event;
}

static bool canHappen(const std::string& effectType, bool isAtJunction, bool isLastStep) {
    const bool walksOn = !isLastStep;
    if (effectType == MysterySquareEntity::stop) return walksOn;
    if (effectType == MysterySquareEntity::chance) return walksOn && isAtJunction;  // this effect chooses a random way
    return true;
}

// Chooses at random which type of effect a mystery square has, such as money or a walk. `ownWeights` replace the usual
// weights of some effects on this square.
static std::optional<std::string> drawEffectType(int squareType, bool isAtJunction, bool isLastStep,
                                                 const engine::Value::Map& ownWeights) {
    auto effects = rowsWhere<MysterySquareProbEntity>([=](const MysterySquareProbEntity& effect) {
        return effect.square_type == squareType && canHappen(effect.effect_type, isAtJunction, isLastStep);
    });
    const MysterySquareProbEntity* drawn = Random::oneByWeight(effects, [&](const MysterySquareProbEntity& effect) {
        auto ownWeight = ownWeights.find(effect.effect_type);
        return ownWeight == ownWeights.end() ? getUsualWeight(effect) : ownWeight->second.asFloat();
    });
    return drawn ? std::optional(drawn->effect_type) : std::nullopt;
}

// Chooses one of the effects of this type at random: they differ in text, picture and amount. Blank if there is none.
static MysterySquareEntity drawEffect(int squareType, const std::string& effectType) {
    auto rows = rowsWhere<MysterySquareEntity>([&](const MysterySquareEntity& row) {
        if (row.square_type != squareType || row.effect_type != effectType) return false;
        return game()->hasFileOf(row);  // false if this version of the app lacks the effect's picture
    });
    const MysterySquareEntity* drawn = Random::oneOf(rows);
    return drawn ? *drawn : MysterySquareEntity();
}

// Chooses at random what happens on a mystery square: the party finds money, for example, or walks on. Some effects are
// only possible at a junction, or with steps left. `ownWeights`: the odds of some effects on this very square.
MysterySquareEntity SugorokuService::getMysterySquareInfo(GimmickGID gid, bool isAtJunction, bool isLastStep,
                                                          const engine::Value::Map& ownWeights) const {
    // Some mystery squares only work if a certain character leads the party. The master data lists their effects under
    // the character's number, 1 to 6, and those of all other mystery squares under 0.
    const int squareType = squareKindOf(gid).leader;
    const std::optional<std::string> effectType = drawEffectType(squareType, isAtJunction, isLastStep, ownWeights);
    if (!effectType) return {};
    MysterySquareEntity effect = drawEffect(squareType, *effectType);
    // For a walk, param_1 says how far it leads at most. Chance decides how far it really is.
    if (effect.effect_type == MysterySquareEntity::walk)
        effect.param_1 = PWUtils::MathUtil::getRandomInteger(1, std::max(effect.param_1, 1));
    const int amount = effect.param_1;  // the text names it: how much money, or how many squares to walk
    effect.text = PWUtils::StringUtil::fill(effect.text, {PWUtils::StringUtil::commaFormat(amount)});
    return effect;
}

// ---- Scenery ----

int SugorokuService::getNativeAdCount() {
    if (!_nativeAdCount) _nativeAdCount = sdkAdCount - static_cast<int>(openRows<AdBuildingEntity>().size());
    return *_nativeAdCount;
}

std::optional<AdBuildingEntity> SugorokuService::getAdBuildingInfo(int slot) const {
    auto buildings = openRowsWhere<AdBuildingEntity>([=](auto& building) { return building.tileset_order == slot; });
    return buildings.size() == 1 ? std::optional(buildings.front()) : std::nullopt;
}

std::optional<std::string> SugorokuService::getBgCsb(int group) const {
    if (group == 0) return {};  // a board or story without an effect
    for (const BgEffectEntity& effect : openRows<BgEffectEntity>())
        if (effect.group_id == group) return effect.csb_name;
    return {};
}
