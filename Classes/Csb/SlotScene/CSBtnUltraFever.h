#pragma once
#include "Module/UI/BaseCsb.h"

// Starts an ultra fever: a number of games with higher prizes, for a special ticket. Shows how many of these the player
// has.
class CSBtnUltraFever : public BaseCsb {
public:
    explicit CSBtnUltraFever(engine::Node* layoutNode) : BaseCsb("btn_UltraFever.csb", layoutNode) {}
    bool init() override;
    void disableToggleUltraFeverButton(bool isLocked);
    void setNodeVisible(bool visible) { getCsb()->setVisible(visible); }
    std::function<void()> onTap;
};
