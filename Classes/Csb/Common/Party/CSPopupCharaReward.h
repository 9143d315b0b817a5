#pragma once
#include "DataModel/Party/CharaDTO.h"
#include "Module/UI/BasePopup.h"

// All that a traveller's trip levels bring, and how much of it she has.
class CSPopupCharaReward : public BasePopup {
public:
    explicit CSPopupCharaReward(CharaType chara) : BasePopup("popup_CS.csb"), _chara(chara) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    CharaType _chara;
};
