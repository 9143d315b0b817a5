#pragma once
#include "Module/UI/BasePopup.h"

// The popup in which the player chooses how many silver dice to use: at most as many as it takes to fill the stock of
// dice.
class CSPopupSilverDice : public BasePopup {
public:
    CSPopupSilverDice() : BasePopup("popup_map_mireen4.csb") {}
    bool init() override;

    std::function<void()> onUsed;  // called as soon as dice were used

protected:
    void addBtnEvent() override;

private:
    void setCount(int count);

    int _count = 0, _maxCount = 0;
};
