#pragma once
#include "Module/UI/BaseCsb.h"

// The button that starts an ultra fever, a number of games in which the slot machine pays more. It shows how many
// tickets the player has for it.
class CSBtnUltraFever : public BaseCsb {
public:
    explicit CSBtnUltraFever(engine::Node* drawn) : BaseCsb("btn_UltraFever.csb", drawn) {}
    bool init() override;
    void disableToggleUltraFeverButton(bool isLocked);
    void setNodeVisible(bool visible) { getCsb()->setVisible(visible); }
    std::function<void()> onTap;
};
