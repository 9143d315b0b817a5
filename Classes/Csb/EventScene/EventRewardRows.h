#pragma once
#include "DataModel/EventItemRewardDTO.h"
#include "DataModel/EventRankRewardEntity.h"
#include "Module/UI/BaseCsb.h"

// The rows of an event's pages that tell what can be won.

// What so many event items earn. Received ones are stamped, and a received story can be played again.
class CSEventInfoItemRewardRow : public BaseCsb {
public:
    CSEventInfoItemRewardRow(EventItemRewardDTO reward, bool isReceived)
        : BaseCsb("eve_list_1.csb"), _reward(std::move(reward)), _isReceived(isReceived) {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&)> onTapItem;
    std::function<void(int story)> onTapStory;

private:
    void initStory();

    EventItemRewardDTO _reward;
    bool _isReceived;
};

// What the places of the ranking earn, from one to another.
class CSEventInfoRankRewardRow : public BaseCsb {
public:
    explicit CSEventInfoRankRewardRow(EventRankRewardEntity reward)
        : BaseCsb("eve_list_4.csb"), _reward(std::move(reward)) {}
    bool init() override;

private:
    EventRankRewardEntity _reward;
};
