#pragma once
#include "Module/UI/BasePopup.h"

// Shows the tickets or coins that the player has won with a quiz or a fortune slip. It stays until the player leaves
// the screen, and does not react to taps: they reach the screen behind it.
class CSPopupOmikuji : public BasePopup {
public:
    enum class Reward { Tickets, Coins };

    CSPopupOmikuji(Reward reward, int amount) : BasePopup("popup_omikuji.csb"), _reward(reward), _amount(amount) {}
    bool init() override;

private:
    Reward _reward;
    int _amount;
};
