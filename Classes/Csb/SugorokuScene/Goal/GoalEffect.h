#pragma once
#include "Csb/SugorokuScene/Goal/CSGoalScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Shop/Balance.h"

class CSPopupGoalExp;

// Shows the arrival at the destination, tap by tap: the leader cheers, then come the trip's earnings and the rewards
// for new levels. After the last tap, the town's story begins, or the roulette opens that draws the next destination.
class GoalEffect : public engine::Node {
public:
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void startEffect();

private:
    enum class Phase { Arrival, Experience, FillingBars, Rewards, Leaving, SpecialStory };

    void proceedToNextPhase();
    void waitForTap(Phase next);
    void showPopupGoalExp();
    void showPopupGoalLv();
    void openPopupGoalLv();
    void moveToNextStory();

    bool _isWaitingForTap = false;
    Phase _nextPhase = Phase::Arrival;  // what the next tap shows
    CSGoalScene* _scene = nullptr;
    CSPopupGoalExp* _experience = nullptr;
    GoalReport _goal;
    HeldCounts _heldCounts;
};
