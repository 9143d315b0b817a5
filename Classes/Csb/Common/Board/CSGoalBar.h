#pragma once
#include "DataModel/Party/CharaDTO.h"
#include "Module/UI/BaseCsb.h"

// A character's experience towards the next trip level, in the character's colours.
class CSGoalBar : public BaseCsb {
public:
    explicit CSGoalBar(engine::Node* layoutNode) : BaseCsb("Goal_bar.csb", layoutNode) {}
    void updateUI(const CharaDTO& chara);
    engine::Node* getProgressBar() const { return engine::need(getCsb(), "bar_color"); }
};
