#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Service/Board/SugorokuService.h"

// A traveller's card at the goal, with the bar that fills with the trip's experience.
class CSCharaGoalPanel : public CSCharaPanel {
public:
    CSCharaGoalPanel(int index, const CharaDTO& chara);
    bool init() override;
    // Fills the bar in `secondsToFill`, once for each level that was gained: each step tells how full it gets.
    void updateExpBar(std::vector<ExpBarActionInfo> steps);
    void skipExpBarAnimation();

    static constexpr float secondsToFill = 1.5f;

private:
    void beginLevel(int level);
    void showNewLevel(int level);

    CharaDTO _info;
    engine::Node* _bar = nullptr;
    std::vector<ExpBarActionInfo> _steps;
};
