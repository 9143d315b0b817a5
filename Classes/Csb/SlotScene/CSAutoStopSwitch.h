#pragma once
#include "Module/UI/BaseCsb.h"

// For automatic play, in which the slot machine starts and stops its reels by itself.
class CSAutoStopSwitch : public BaseCsb {
public:
    explicit CSAutoStopSwitch(engine::Node* layoutNode) : BaseCsb("btn_OnOff.csb", layoutNode) {}
    bool init() override;
    void setVisibleAutoStopSwitch(bool visible) { getCsb()->setVisible(visible); }
    std::function<void()> onSwitched;

private:
    void toggle();
};
