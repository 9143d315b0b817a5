#pragma once
#include "DataModel/Board/TripRewardEntity.h"
#include "DataModel/Party/CharaType.h"
#include "Module/UI/BasePopup.h"
#include <map>

// The rewards for new trip levels, with a row for each character.
class CSPopupGoalLv : public BasePopup {
public:
    using Rewards = std::map<CharaType, std::vector<TripRewardEntity>>;
    explicit CSPopupGoalLv(Rewards rewards) : BasePopup("Goal_popup_2.csb"), _rewards(std::move(rewards)) {}
    bool init() override;

private:
    Rewards _rewards;
};
