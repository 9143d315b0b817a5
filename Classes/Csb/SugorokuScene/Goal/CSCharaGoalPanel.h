#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Service/Board/SugorokuService.h"

// A character's card at the goal, with the bar that fills with the trip's experience.
class CSCharaGoalPanel : public CSCharaPanel {
public:
    CSCharaGoalPanel(int index, const CharaDTO& chara);  // `index`: the card's place in the grid, from 0
    bool init() override;
    // Lets the experience bar fill. Each step fills a part of the bar. All steps but the last one fill the bar to the
    // end, and so lead to the next level.
    void updateExpBar(std::vector<ExpBarActionInfo> steps);
    void skipExpBarAnimation();  // shows the final level and experience at once

    static constexpr float secondsToFill = 1.5f;  // how many seconds all steps together take

private:
    void emptyBarForNewLevel(int level);  // shows the new level, and empties the experience bar
    void showNewLevel(int level);         // writes the new level, and celebrates it

    CharaDTO _info;
    engine::Node* _bar = nullptr;          // the experience bar
    std::vector<ExpBarActionInfo> _steps;  // how the bar fills: one step for each level
};
