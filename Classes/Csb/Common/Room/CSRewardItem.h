#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

class CSRewardItem : public CSMakeOverItem {
public:
    using CSMakeOverItem::CSMakeOverItem;
    bool init() override;
    void playGetAnimation(Ended ended);  // puts the stamp "received" on the cell

protected:
    engine::Node* getDayLabel() const { return engine::need(_stampAndDay->getCsb(), "Day_BG"); }

private:
    SimpleCsb* _stampAndDay = nullptr;
};
