#pragma once
#include "Csb/SugorokuScene/Goal/CSCharaGoalPanel.h"
#include "Module/UI/BasePopup.h"

// A trip's rewards: tickets, and experience for each character who travelled.
class CSPopupGoalExp : public BasePopup {
public:
    explicit CSPopupGoalExp(GoalReport goal) : BasePopup("Goal_popup.csb"), _goal(std::move(goal)) {}
    bool init() override;
    void show(std::function<void()> onShown) override;
    void skipExpBarAnimation();

    // Called after the time in which the bars grow, even if the player has skipped their animation.
    std::function<void()> onExpAnimFinish;

private:
    void showTickets(engine::Node* window);
    void startExpEarningEffect();

    GoalReport _goal;
    std::vector<CSCharaGoalPanel*> _panelsToFill;  // of the characters who have earned experience
};
