#pragma once
#include "Module/UI/BaseCsb.h"

// The button that starts an ultra fever, a number of games in which all prizes of the slot machine are higher. An ultra
// fever costs a special ticket, and the button shows how many of these the player has.
class CSBtnUltraFever : public BaseCsb {
public:
    explicit CSBtnUltraFever(engine::Node* layoutNode) : BaseCsb("btn_UltraFever.csb", layoutNode) {}
    bool init() override;
    void disableToggleUltraFeverButton(bool isLocked);
    void setNodeVisible(bool visible) { getCsb()->setVisible(visible); }
    std::function<void()> onTap;
};
