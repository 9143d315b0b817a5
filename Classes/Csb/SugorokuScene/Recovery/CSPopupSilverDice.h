#pragma once
#include "Module/UI/BasePopup.h"

// The popup in which the player chooses how many silver dice to use. Each silver die adds some ordinary dice to the
// stock. The player can only choose as many silver dice as are needed to fill the stock.
class CSPopupSilverDice : public BasePopup {
public:
    CSPopupSilverDice() : BasePopup("popup_map_mireen4.csb") {}
    bool init() override;

    std::function<void()> onUsed;  // called when the player has used silver dice

protected:
    void addBtnEvent() override;

private:
    void setCount(int count);  // sets how many silver dice the player wants to use

    int _count = 0, _maxCount = 0;  // how many silver dice are chosen, and how many the player can choose at most
};
