#pragma once
#include "Module/UI/BaseCsb.h"

// Leads to an ultra fever, and tells how many tickets the player has for one.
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
