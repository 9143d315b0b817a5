#pragma once
#include "Module/UI/BasePopup.h"

class BtnUseDice;

// The popup that shows how many gold and silver dice the player has, with buttons to use them. The popup closes when
// the player has used some of them. At present no screen opens it.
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
