#pragma once
#include "Module/UI/BasePopup.h"

// The player chooses how many silver dice to use, each of which adds some ordinary dice: at most as many as fill the
// stock.
class CSPopupSilverDice : public BasePopup {
public:
    CSPopupSilverDice() : BasePopup("popup_map_mireen4.csb") {}
    bool init() override;

    std::function<void()> onUsed;

protected:
    void addBtnEvent() override;

private:
    void setCount(int count);

    int _count = 0, _maxCount = 0;
};
