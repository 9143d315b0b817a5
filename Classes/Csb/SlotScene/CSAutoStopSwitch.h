#pragma once
#include "Module/UI/BaseCsb.h"

// Tells the slot machine to play by itself. It is hidden wherever nobody asks for it.
class CSAutoStopSwitch : public BaseCsb {
public:
    explicit CSAutoStopSwitch(engine::Node* drawn) : BaseCsb("btn_OnOff.csb", drawn) {}
    bool init() override;
    void setVisibleAutoStopSwitch(bool visible) { getCsb()->setVisible(visible); }
    std::function<void()> onSwitched;

private:
    void toggle();
};
