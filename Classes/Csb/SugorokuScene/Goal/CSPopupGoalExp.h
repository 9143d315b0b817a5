#pragma once
#include "Csb/SugorokuScene/Goal/CSCharaGoalPanel.h"
#include "Module/UI/BasePopup.h"

// The popup with a trip's rewards: tickets, and experience for all who travelled.
class CSPopupGoalExp : public BasePopup {
public:
    explicit CSPopupGoalExp(GoalReport goal) : BasePopup("Goal_popup.csb"), _goal(std::move(goal)) {}
    bool init() override;
    void show(std::function<void()> shown) override;
    void skipExpBarAnimation();

    std::function<void()> onExpAnimFinish;  // called when all experience has been added to the bars

private:
    void showTickets(engine::Node* window);
    void startExpEarningEffect();

    GoalReport _goal;
    std::vector<CSCharaGoalPanel*> _travellers;
};
