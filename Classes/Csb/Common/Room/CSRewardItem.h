#pragma once
#include "Csb/Common/Room/CSMakeOverItem.h"

// The cell of a reward that the player can still get. Its count is yellow. When the player gets the reward, a stamp is
// put on it.
class CSRewardItem : public CSMakeOverItem {
public:
    using CSMakeOverItem::CSMakeOverItem;
    bool init() override;
    void playGetAnimation(Ended ended);

protected:
    engine::Node* getDayLabel() const { return engine::need(_stampAndDay->getCsb(), "Day_BG"); }

private:
    SimpleCsb* _stampAndDay = nullptr;
};
