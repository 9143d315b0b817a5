#pragma once
#include "DataModel/Event/EventRankRewardEntity.h"
#include "Module/UI/BaseCsb.h"

class CSEventInfoRankRewardRow : public BaseCsb {
public:
    explicit CSEventInfoRankRewardRow(EventRankRewardEntity reward)
        : BaseCsb("eve_list_4.csb"), _reward(std::move(reward)) {}
    bool init() override;

private:
    EventRankRewardEntity _reward;
};
