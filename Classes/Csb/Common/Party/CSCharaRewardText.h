#pragma once
#include "DataModel/Board/TripRewardEntity.h"
#include "Module/UI/BaseCsb.h"

// One line that describes a trip level's reward. It grows with its text.
class CSCharaRewardText : public BaseCsb {
public:
    explicit CSCharaRewardText(const TripRewardEntity& reward, std::string file = "popup_CS_remuneration.csb")
        : BaseCsb(std::move(file)), _reward(reward) {}
    bool init() override;
    void setReached(bool reached);

private:
    TripRewardEntity _reward;
};
