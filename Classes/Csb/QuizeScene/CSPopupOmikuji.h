#pragma once
#include "Module/UI/BasePopup.h"

// The popup that shows how many tickets or coins the player has won with a quiz or a fortune slip. The popup stays open
// until the player leaves the screen. Taps go through the popup to the screen behind.
class CSPopupOmikuji : public BasePopup {
public:
    enum class Reward { Tickets, Coins };

    CSPopupOmikuji(Reward reward, int amount) : BasePopup("popup_omikuji.csb"), _reward(reward), _amount(amount) {}
    bool init() override;

private:
    Reward _reward;
    int _amount;
};
