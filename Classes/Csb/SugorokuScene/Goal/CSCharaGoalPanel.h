#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Service/Board/SugorokuService.h"

// A traveller's card at the goal, with the bar that fills with the trip's experience.
class CSCharaGoalPanel : public CSCharaPanel {
public:
    CSCharaGoalPanel(int index, const CharaDTO& chara);
    bool init() override;
    // Lets the experience bar fill. Each step but the last fills it to the end, and so leads to the next level.
    void updateExpBar(std::vector<ExpBarActionInfo> steps);
    void skipExpBarAnimation();  // shows the final level and experience at once

    static constexpr float secondsToFill = 1.5f;  // how long all steps take together

private:
    void emptyBarForNewLevel(int level);  // begins to fill the bar again from zero
    void showNewLevel(int level);

    CharaDTO _info;
    engine::Node* _bar = nullptr;          // the experience bar
    std::vector<ExpBarActionInfo> _steps;  // how the bar fills: one step for each level
};
