#pragma once
#include "DataModel/Board/TripRewardEntity.h"
#include "Module/UI/BaseCsb.h"

// The reward for reaching a trip level.
class CSCharaRewardText : public BaseCsb {
public:
    explicit CSCharaRewardText(const TripRewardEntity& reward, std::string file = "popup_CS_remuneration.csb")
        : BaseCsb(std::move(file)), _reward(reward) {}
    bool init() override;
    void setEarned(bool isEarned);  // true: light letters on a dark plate

private:
    TripRewardEntity _reward;
};
