#pragma once
#include "DataModel/Board/TripRewardEntity.h"
#include "DataModel/Party/CharaType.h"
#include "Module/UI/BasePopup.h"
#include <map>

// The popup with the rewards for new trip levels: a list with a row for each character. A tap anywhere on the screen
// leads to the next step of the arrival. The screen does not get the taps on the list, so the list reports them as
// GameEvent::letGoalPopupPhaseProceed.
class CSPopupGoalLv : public BasePopup {
public:
    using Rewards = std::map<CharaType, std::vector<TripRewardEntity>>;
    explicit CSPopupGoalLv(Rewards rewards) : BasePopup("Goal_popup_2.csb"), _rewards(std::move(rewards)) {}
    bool init() override;

private:
    Rewards _rewards;
};
