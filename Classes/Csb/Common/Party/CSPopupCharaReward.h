#pragma once
#include "DataModel/Party/CharaType.h"
#include "Module/UI/BasePopup.h"

// The popup that lists the rewards of a traveller's trip levels, and marks those that she has earned.
class CSPopupCharaReward : public BasePopup {
public:
    explicit CSPopupCharaReward(CharaType chara) : BasePopup("popup_CS.csb"), _chara(chara) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    CharaType _chara;
};
