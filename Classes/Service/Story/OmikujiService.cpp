#include "Service/Story/OmikujiService.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Story/StoryInvokeService.h"
#include "Utils/Random.h"

void OmikujiService::startLinesForSlip(int type) {
    startLines(rowsWhere<OmikujiStoryDetailEntity>([this, type](const OmikujiStoryDetailEntity& line) {
        return line.story_id == _destination.id && line.type == type;
    }));
}

void OmikujiService::loadStoryData() {
    constexpr int beforeDraw = 0;
    _destination = rowOrBlank<DestinationEntity>(stories()->getDestIdFromOmikuji());
    startLinesForSlip(beforeDraw);
}

// In a town, the player draws a fortune slip (omikuji), which also decides the reward.
OmikujiService::OmikujiType OmikujiService::chooseSlip() const {
    using enum OmikujiType;
    if (_fixedSlip != None) return _fixedSlip;
    const std::vector<std::pair<OmikujiType, float>> chances{
        {Small, _destination.prob_small}, {Middle, _destination.prob_middle}, {Great, _destination.prob_great}};
    const auto* drawn = Random::oneByWeight(chances, [](auto& chance) { return chance.second; });
    return drawn ? drawn->first : Small;
}

// Whichever of the three slips the player taps, it shows the first of _slips. The others then show what the player has
// missed.
void OmikujiService::draw() {
    _slips = {OmikujiType::Small, OmikujiType::Middle, OmikujiType::Great};
    Random::shuffle(_slips);
    const OmikujiType drawn = chooseSlip();
    std::iter_swap(_slips.begin(), std::ranges::find(_slips, drawn));
    _phase = Phase::AfterDraw;
    const StoryReward reward = getRewardValue();  // for the slip at the front
    reward.give(tamberlink::GCoinID::Omikuji);    // already now: the player may close the game before it is shown
}

const std::vector<OmikujiService::OmikujiType>& OmikujiService::genRandomTypeList() {
    const bool isDrawn = !_slips.empty();
    if (!isDrawn) draw();
    return _slips;
}

void OmikujiService::loadStoryDataAfterDraw() {
    const OmikujiType drawn = genRandomTypeList().front();
    startLinesForSlip(static_cast<int>(drawn));
}

StoryReward OmikujiService::getRewardValue() const {
    if (_slips.empty()) return {};
    const OmikujiType drawn = _slips.front();
    switch (drawn) {
    case OmikujiType::Great: return StoryReward(_destination.reward_value_great);
    case OmikujiType::Middle: return StoryReward(_destination.reward_value_middle);
    default: return StoryReward(_destination.reward_value_small);
    }
}

StoryReward OmikujiService::endWithReward() {
    if (_phase != Phase::AfterDraw) return {};
    _phase = Phase::Over;
    return getRewardValue();
}
