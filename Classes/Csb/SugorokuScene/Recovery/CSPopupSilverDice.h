#pragma once
#include "Module/UI/BasePopup.h"

// The player chooses how many silver dice to use: no more than the stock has room for.
class CSPopupSilverDice : public BasePopup {
public:
    CSPopupSilverDice() : BasePopup("popup_map_mireen4.csb") {}
    bool init() override;

    std::function<void()> onUsed;  // called as soon as dice were used

protected:
    void addBtnEvent() override;

private:
    void setCount(int count);

    int _count = 0, _most = 0;
};
