#include "Service/Casino/SlotLotteryService.h"
#include "DataModel/Casino/FeverTurnDetailEntity.h"
#include "DataModel/Casino/FeverTurnEntity.h"
#include "DataModel/Casino/PictureProbDetailEntity.h"
#include "DataModel/Casino/PictureProbEntity.h"
#include "DataModel/Game/PlayerActionLogEntity.h"
#include "DataModel/Rows.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/CommonService.h"
#include "Service/OpenRows.h"
#include "Utils/Random.h"
#include <algorithm>

using enum SlotLotteryService::Result;

static const PlayerCasinoEntity& casinoPlayer() { return casino()->playerCasino; }

// Numbered as in the master data.
static constexpr int noFever = 0, ordinaryFever = 1, ultraFever = 2;
static int feverKind() { return casinoPlayer().is_in_ultra_fever ? ultraFever : ordinaryFever; }

// ---- A game ----

PicType SlotLotteryService::getPicType(Result result) {
    if (result >= Hit1 && result <= Hit6) return PicType(static_cast<int>(result));  // Chara1 to Chara6
    if (result == Hit666) return PicType::Triple6;
    if (result == Event) return PicType::Event;
    return PicType::Skull;
}

std::vector<PicType> SlotLotteryService::getShuffledPictures() const {
    // PicType::Event comes right after PicType::Skull.
    const PicType last = isPictureEvent ? PicType::Event : PicType::Skull;
    std::vector<PicType> pictures;
    for (int picture = 0; picture <= static_cast<int>(last); ++picture) pictures.push_back(PicType(picture));
    Random::shuffle(pictures);
    return pictures;
}

// A fever has better odds, which change with its stage. Nullopt: the master data lacks them.
static std::optional<PictureProbDetailEntity> currentOdds() {
    const int kind = lottery()->isFever() ? feverKind() : noFever;
    const int stageNumber = casinoPlayer().slot_state;  // 0 without a fever
    for (const PictureProbEntity& stage : openRows<PictureProbEntity>()) {
        const bool isCurrentStage = stage.fever_type == kind && stage.type == stageNumber;
        if (!isCurrentStage) continue;
        for (const PictureProbDetailEntity& odds : allRows<PictureProbDetailEntity>())
            if (odds.picture_prob_id == stage.id) return odds;
    }
    return std::nullopt;
}

// Only chance decides a game at the slot machine: it does not matter when the player stops the reels. The results are:
//
//     Hit      three equal pictures; Hit666 also starts a fever
//     Nope     three different pictures (NopeAll), or two equal ones (NopePart)
//     Skull    one, two or three skulls (SkullAll)
//     Event    three pictures of an event, if it has one on the reels
static SlotLotteryService::Result drawResult(bool hasEventPicture) {
    struct Outcome {
        SlotLotteryService::Result result;
        float weight;
    };
    const PictureProbDetailEntity odds = currentOdds().value_or(PictureProbDetailEntity());
    std::vector<Outcome> outcomes{{Hit666, odds.hit_666}, {Hit1, odds.hit_1},       {Hit2, odds.hit_2},
                                  {Hit3, odds.hit_3},     {Hit4, odds.hit_4},       {Hit5, odds.hit_5},
                                  {Hit6, odds.hit_6},     {NopeAll, odds.nope_all}, {NopePart, odds.nope_part},
                                  {Skull1, odds.skull_1}, {Skull2, odds.skull_2},   {SkullAll, odds.skull_all}};
    if (hasEventPicture) outcomes.push_back({Event, odds.event});
    const Outcome* drawn = Random::oneByWeight(outcomes, [](const Outcome& outcome) { return outcome.weight; });
    return drawn ? drawn->result : NopeAll;  // without any odds, the player wins nothing
}

// Called when the first reel stops, which decides the game. The player gets the prize at once, or loses medals to three
// skulls, while the other reels still turn.
SlotLotteryService::Result SlotLotteryService::determineResult() {
    // At present, no event has its own picture on the reels (isPictureEvent), so the result is never `Event`.
    result = drawResult(/*hasEventPicture=*/isPictureEvent);
    _earnedMedals = casino()->payPrize(result, getPrize(result));
    // The support team can look up why the player's medals have changed.
    if (!isMiss(result) && result != Event)
        CommonService::addActionLog(PlayerActionLogEntity::SlotResult, static_cast<int>(result),
                                    casinoPlayer().medal_count);
    return result;
}

void SlotLotteryService::clearResultLog() {
    PlayerDAO<PlayerActionLogEntity>::getInstance()->deleteBySentence(
        "type = " + std::to_string(PlayerActionLogEntity::SlotResult));
}

// In medals; below 0 for three skulls, which take some from the player.
std::int64_t SlotLotteryService::getPrize(Result result) const {
    if (isMiss(result)) return 0;
    const int medals = casino()->getPictureInfo(getPicType(result)).medal_count;
    if (!casinoPlayer().is_in_ultra_fever) return medals;
    // Computed in float, the type of the factor: 1.3f is slightly less than 1.3. In double, 10 medals would become
    // 12.9999995, and so 12 instead of 13.
    return static_cast<std::int64_t>(static_cast<float>(medals) * casino()->getCasinoParam().ultra_fever_factor);
}

std::vector<SlotLotteryService::Result> SlotLotteryService::getTripleCharaResults() const {
    std::vector hits{Hit1, Hit2, Hit3, Hit4, Hit5, Hit6};
    std::ranges::stable_sort(hits, std::greater(), [this](Result hit) { return getPrize(hit); });
    return hits;
}

// ---- Fevers ----

bool SlotLotteryService::isFever() const { return casinoPlayer().slot_state != 0; }

void SlotLotteryService::setFeverState(FeverType type) {
    if (type == FeverType::None)
        casino()->endFever();
    else
        casino()->beginOrRaiseFever(type);
}

int SlotLotteryService::getHighestFeverStage() const {
    int highest = 0;
    for (const PictureProbEntity& stage : openRows<PictureProbEntity>())
        if (stage.fever_type == feverKind()) highest = stage.type;
    return highest;
}

// How many games a new stage adds to a fever. Chance decides twice: first between several ranges, and then within the
// drawn one.
int SlotLotteryService::pickRandomFeverTurns() const {
    const auto fevers = openRows<FeverTurnEntity>();
    const auto fever = std::ranges::find(fevers, feverKind(), &FeverTurnEntity::fever_type);
    if (fever == fevers.end()) return 0;
    const auto ranges = rowsWhere<FeverTurnDetailEntity>(
        [&](const FeverTurnDetailEntity& range) { return range.fever_turn_id == fever->id; });
    if (ranges.empty()) return 0;

    const FeverTurnDetailEntity* range = Random::oneByWeight(ranges, [](const auto& range) { return range.prob; });
    if (!range) range = &ranges.front();  // no range has a probability
    const int rangeSize = range->turn_higher - range->turn_lower;
    // The cast rounds down, so turn_higher itself is never drawn.
    const int turnsAboveLowest = static_cast<int>(PWUtils::MathUtil::getRandom_0_1() * rangeSize);
    return range->turn_lower + turnsAboveLowest;
}
