#pragma once
#include "Module/UI/BaseCsb.h"

// The button that offers an ultra fever, with the number of tickets that the player has for it.
class CSBtnUltraFever : public BaseCsb {
public:
    explicit CSBtnUltraFever(engine::Node* drawn) : BaseCsb("btn_UltraFever.csb", drawn) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void disableToggleUltraFeverButton(bool isLocked);
    void setNodeVisible(bool visible) { getCsb()->setVisible(visible); }
    std::function<void()> onTap;

private:
    void updateTicketCount();
};
