#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// The cell of a reward that is still to be won: its count is yellow, and a stamp comes down on it when it is.
class CSRewardItem : public CSMakeOverItem {
public:
    using CSMakeOverItem::CSMakeOverItem;
    bool init() override;
    void playGetAnimation(Ended ended);

protected:
    engine::Node* getDay() const { return engine::need(_label->getCsb(), "Day_BG"); }  // the label with the day

private:
    SimpleCsb* _label = nullptr;
};
