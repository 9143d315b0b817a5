#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Service/Board/SugorokuService.h"

class CSCharaGoalPanel : public CSCharaPanel {
public:
    CSCharaGoalPanel(int index, const CharaDTO& chara);  // `index`: the card's place in the grid, from 0
    bool init() override;
    // One step for each level. All but the last fill the bar.
    void updateExpBar(std::vector<ExpBarActionInfo> steps);
    void skipExpBarAnimation();

    static constexpr float secondsToFill = 1.5f;  // in all, however many levels the character rises

private:
    void emptyBarForNewLevel(int level);
    void showNewLevel(int level);

    CharaDTO _info;
    engine::Node* _bar = nullptr;
    std::vector<ExpBarActionInfo> _steps;
};
