#pragma once
#include "DataModel/CharaDTO.h"
#include "DataModel/TripRewardEntity.h"
#include "Module/UI/BasePopup.h"

// What a trip level brings, as a line that grows with its text.
class CSCharaRewardText : public BaseCsb {
public:
    explicit CSCharaRewardText(const TripRewardEntity& reward, std::string file = "popup_CS_remuneration.csb")
        : BaseCsb(std::move(file)), _reward(reward) {}
    bool init() override;
    void setReached(bool reached);

private:
    TripRewardEntity _reward;
};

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
