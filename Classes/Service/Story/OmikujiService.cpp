#include "Service/Story/OmikujiService.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Story/StoryInvokeService.h"
#include "Utils/Draw.h"

void OmikujiService::begin(int lineType) {
    startLines(rowsWhere<OmikujiStoryDetailEntity>(
        [=, this](auto& line) { return line.story_id == _destination.id && line.type == lineType; }));
}

void OmikujiService::loadStoryData() {
    constexpr int beforeDraw = 0;
    _destination = rowOrBlank<DestinationEntity>(stories()->getDestIdFromOmikuji());
    begin(beforeDraw);
}

OmikujiService::OmikujiType OmikujiService::draw() const {
    using enum OmikujiType;
    if (_wanted != None) return _wanted;
    const std::vector<std::pair<OmikujiType, float>> chances{
        {Small, _destination.prob_small}, {Middle, _destination.prob_middle}, {Great, _destination.prob_great}};
    const auto* drawn = Draw::weighted(chances, [](auto& chance) { return chance.second; });
    return drawn ? drawn->first : Small;
}

const std::vector<OmikujiService::OmikujiType>& OmikujiService::genRandomTypeList() {
    if (!_slips.empty()) return _slips;
    _slips = {OmikujiType::Small, OmikujiType::Middle, OmikujiType::Great};
    Draw::shuffle(_slips);
    std::iter_swap(_slips.begin(), std::ranges::find(_slips, draw()));
    _phase = Phase::AfterDraw;
    getRewardValue().give(tamberlink::GCoinID::Omikuji);
    return _slips;
}

void OmikujiService::loadStoryDataAfterDraw() { begin(static_cast<int>(genRandomTypeList().front())); }

StoryReward OmikujiService::getRewardValue() const {
    if (_slips.empty()) return {};
    const std::string* values[] = {&_destination.reward_value_small, &_destination.reward_value_middle,
                                   &_destination.reward_value_great};
    return StoryReward(*values[static_cast<int>(_slips.front()) - 1]);
}

StoryReward OmikujiService::tellReward() {
    if (_phase != Phase::AfterDraw) return {};
    _phase = Phase::Over;
    return getRewardValue();
}
