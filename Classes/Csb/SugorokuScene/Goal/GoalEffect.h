#pragma once
#include "Csb/SugorokuScene/Goal/CSGoalScene.h"
#include "Service/Board/SugorokuService.h"

class CSPopupGoalExp;

// Leads through the arrival at the destination, one tap at a time: the cheers, what the trip has brought, the rewards
// of new levels; then it asks the board for the town's story or for the next destination.
class GoalEffect : public engine::Node {
public:
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void startEffect();

private:
    enum class Phase { Arrival, Experience, FillingBars, Rewards, Leaving, SpecialStory };

    void proceedToNextPhase();
    void waitFor(Phase next);
    void showPopupGoalExp();
    void showPopupGoalLv();
    void moveToNextStory();

    bool _isReady = false;  // the next tap is accepted
    Phase _phase = Phase::Arrival;
    CSGoalScene* _scene = nullptr;
    CSPopupGoalExp* _experience = nullptr;
    GoalReport _goal;
};
