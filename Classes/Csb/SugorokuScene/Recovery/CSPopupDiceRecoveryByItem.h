#pragma once
#include "Module/UI/BasePopup.h"

class BtnUseDice;

// The player's gold and silver dice, each with the button that uses them. The popup closes when some were used. At
// present no screen opens it.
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
