#pragma once
#include "Module/UI/BasePopup.h"

// The popup in which the player chooses how many silver dice to use. Each silver die adds some ordinary dice to the
// stock. The player can only choose as many silver dice as are needed to fill the stock.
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
