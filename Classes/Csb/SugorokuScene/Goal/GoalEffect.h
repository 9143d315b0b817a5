#pragma once
#include "Csb/SugorokuScene/Goal/CSGoalScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Shop/Balance.h"

class CSPopupGoalExp;

// The arrival at the destination, tap by tap: the leader cheers, then come the trip's earnings and the rewards for new
// levels, and last the town's story, or the roulette for the next destination.
class GoalEffect : public engine::Node {
public:
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void startEffect();

private:
    enum class OnTap { ShowExperience, FillBars, ShowRewards, Leave, StartSpecialStory };

    void proceedToNextPhase();
    void waitForTap(OnTap action);
    void showPopupGoalExp();
    void showPopupGoalLv();
    void openLevelRewards();
    void moveToNextStory();

    bool _isWaitingForTap = false;
    OnTap _onTap = OnTap::ShowExperience;
    CSGoalScene* _scene = nullptr;
    CSPopupGoalExp* _experiencePopup = nullptr;
    GoalReport _earnings;
    FrozenCounts _frozenCounts;  // while this exists, the header shows the old number of tickets
};
