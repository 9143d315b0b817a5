#pragma once
#include "DataModel/Party/CharaType.h"
#include "Module/UI/BasePopup.h"

// The rewards for a character's trip levels, with marks on those that have been earned.
class CSPopupCharaReward : public BasePopup {
public:
    explicit CSPopupCharaReward(CharaType chara) : BasePopup("popup_CS.csb"), _chara(chara) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    CharaType _chara;
};
