#pragma once
#include "Module/UI/BasePopup.h"

// The tickets or coins that a quiz or a fortune slip has brought. Stays open until the player leaves the screen; taps
// go through it.
class CSPopupOmikuji : public BasePopup {
public:
    enum class Reward { Tickets, Coins };

    CSPopupOmikuji(Reward reward, int amount) : BasePopup("popup_omikuji.csb"), _reward(reward), _amount(amount) {}
    bool init() override;

private:
    Reward _reward;
    int _amount;
};
