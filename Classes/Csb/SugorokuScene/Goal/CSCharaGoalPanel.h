#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Service/Board/SugorokuService.h"

// A character's card at the goal, with the bar that fills with the trip's experience.
class CSCharaGoalPanel : public CSCharaPanel {
public:
    CSCharaGoalPanel(int index, const CharaDTO& chara);  // `index`: the card's place in the grid, from 0
    bool init() override;
    // Animates the experience bar, in one step for each level. Each step fills the bar to the end, except for the last
    // step, which stops at the character's new experience.
    void updateExpBar(std::vector<ExpBarActionInfo> steps);
    void skipExpBarAnimation();  // shows the final level and experience at once

    // How long the bar's whole animation takes, however many levels the character gains.
    static constexpr float secondsToFill = 1.5f;

private:
    // Called when a new level begins: empties the experience bar, and calls showNewLevel().
    void emptyBarForNewLevel(int level);
    void showNewLevel(int level);  // writes the new level, and celebrates it

    CharaDTO _info;
    engine::Node* _bar = nullptr;          // the experience bar
    std::vector<ExpBarActionInfo> _steps;  // how the bar fills: one step for each level
};
