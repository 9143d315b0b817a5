#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Service/Board/SugorokuService.h"

// A traveller's card at the goal, with the bar that fills with the trip's experience.
class CSCharaGoalPanel : public CSCharaPanel {
public:
    CSCharaGoalPanel(int index, const CharaDTO& chara);
    bool init() override;
    void updateExpBar(std::vector<ExpBarActionInfo> steps);  // in 1.5 seconds, through all levels that were gained
    void skipExpBarAnimation();

private:
    CharaDTO _info;
    engine::Node* _bar = nullptr;
    std::vector<ExpBarActionInfo> _steps;
};
