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
#include "Utils/Draw.h"
#include <algorithm>

using enum SlotLotteryService::Result;

static const PlayerCasinoEntity& casinoPlayer() { return casino()->playerCasino; }

// The kind of a fever, as the master data numbers it; 0 there is a game without one.
static int feverKind() { return casinoPlayer().is_in_ultra_fever ? 2 : 1; }

// ---- A game ----

PicType SlotLotteryService::getPicType(Result result) {
    if (result >= Hit1 && result <= Hit6) return PicType(static_cast<int>(result));
    return result == Hit666 ? PicType::Triple6 : result == Event ? PicType::Event : PicType::Skull;
}

std::vector<PicType> SlotLotteryService::getShuffledPictures() const {
    const PicType last = isPictureEvent ? PicType::Event : PicType::Skull;
    std::vector<PicType> pictures;
    for (int picture = 0; picture <= static_cast<int>(last); ++picture) pictures.push_back(PicType(picture));
    Draw::shuffle(pictures);
    return pictures;
}

static std::optional<PictureProbDetailEntity> currentOdds() {
    const int kind = lottery()->isFever() ? feverKind() : 0;
    for (const PictureProbEntity& stage : openRows<PictureProbEntity>())
        if (stage.type == casinoPlayer().slot_state && stage.fever_type == kind)
            for (const PictureProbDetailEntity& odds : allRows<PictureProbDetailEntity>())
                if (odds.picture_prob_id == stage.id) return odds;
    return std::nullopt;
}

SlotLotteryService::Result SlotLotteryService::determineResult() {
    struct Outcome {
        Result result;
        float PictureProbDetailEntity::* weight;
    };
    using Odds = PictureProbDetailEntity;
    std::vector<Outcome> outcomes{{Hit666, &Odds::hit_666}, {Hit1, &Odds::hit_1},       {Hit2, &Odds::hit_2},
                                  {Hit3, &Odds::hit_3},     {Hit4, &Odds::hit_4},       {Hit5, &Odds::hit_5},
                                  {Hit6, &Odds::hit_6},     {NopeAll, &Odds::nope_all}, {NopePart, &Odds::nope_part},
                                  {Skull1, &Odds::skull_1}, {Skull2, &Odds::skull_2},   {SkullAll, &Odds::skull_all}};
    if (isPictureEvent) outcomes.push_back({Event, &Odds::event});
    auto odds = currentOdds().value_or(Odds());
    const Outcome* drawn = Draw::weighted(outcomes, [&odds](const Outcome& outcome) { return odds.*outcome.weight; });
    result = drawn ? drawn->result : NopeAll;

    _earnedMedals = casino()->applyResult(result, getPrize(result));
    if (result <= SkullAll)
        CommonService::addActionLog(PlayerActionLogEntity::SlotResult, static_cast<int>(result),
                                    casinoPlayer().medal_count);
    return result;
}

void SlotLotteryService::clearResultLog() {
    PlayerDAO<PlayerActionLogEntity>::getInstance()->deleteBySentence(
        "type = " + std::to_string(PlayerActionLogEntity::SlotResult));
}

std::int64_t SlotLotteryService::getPrize(Result result) const {
    if (result >= NopeAll && result <= Skull2) return 0;
    // In double precision, a factor of 1.3 would turn 10 medals into 12.
    float factor = casinoPlayer().is_in_ultra_fever ? casino()->getCasinoParam().ultra_fever_factor : 1;
    return static_cast<std::int64_t>(static_cast<float>(casino()->getPictureInfo(getPicType(result)).medal_count) *
                                     factor);
}

std::vector<SlotLotteryService::Result> SlotLotteryService::getTravellerHitsByPrize() const {
    std::vector hits{Hit1, Hit2, Hit3, Hit4, Hit5, Hit6};
    std::ranges::stable_sort(hits, std::greater(), [this](Result hit) { return getPrize(hit); });
    return hits;
}

// ---- Fevers ----

bool SlotLotteryService::isFever() const { return casinoPlayer().slot_state != 0; }
void SlotLotteryService::setFeverState(FeverType type) { casino()->setFever(type); }

int SlotLotteryService::getHighestFeverStage() const {
    int highest = 0;
    for (const PictureProbEntity& stage : openRows<PictureProbEntity>())
        if (stage.fever_type == feverKind()) highest = stage.type;
    return highest;
}

int SlotLotteryService::drawFeverTurns() const {
    auto kinds = openRows<FeverTurnEntity>();
    auto kind = std::ranges::find(kinds, feverKind(), &FeverTurnEntity::fever_type);
    if (kind == kinds.end()) return 0;
    auto lengths = rowsWhere<FeverTurnDetailEntity>([&](auto& length) { return length.fever_turn_id == kind->id; });
    if (lengths.empty()) return 0;
    const auto* length = Draw::weighted(lengths, [](auto& length) { return length.prob; });
    if (!length) length = &lengths.front();
    return length->turn_lower +
           static_cast<int>(PWUtils::MathUtil::getRandom_0_1() * (length->turn_higher - length->turn_lower));
}
