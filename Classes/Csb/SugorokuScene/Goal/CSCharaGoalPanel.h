#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Service/Board/SugorokuService.h"

// A character's card at the goal, with a bar that fills with the trip's experience.
class CSCharaGoalPanel : public CSCharaPanel {
public:
    CSCharaGoalPanel(int index, const CharaDTO& chara);  // `index`: the card's place in the grid, from 0
    bool init() override;
    // One step for each level. Each step fills the bar to the end, except for the last one, which stops at the
    // character's new experience.
    void updateExpBar(std::vector<ExpBarActionInfo> steps);
    void skipExpBarAnimation();

    static constexpr float secondsToFill = 1.5f;  // for all steps together

private:
    void emptyBarForNewLevel(int level);
    void showNewLevel(int level);

    CharaDTO _info;
    engine::Node* _bar = nullptr;
    std::vector<ExpBarActionInfo> _steps;
};
