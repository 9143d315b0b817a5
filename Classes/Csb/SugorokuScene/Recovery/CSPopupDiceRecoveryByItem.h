#pragma once
#include "Module/UI/BasePopup.h"

class BtnUseDice;

// The player's gold and silver dice, with buttons to use them. No screen opens it at present.
class CSPopupDiceRecoveryByItem : public BasePopup {
public:
    CSPopupDiceRecoveryByItem() : BasePopup("popup_map_mireen3.csb") {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

protected:
    void addBtnEvent() override;

private:
    BtnUseDice* _buttons = nullptr;
};
