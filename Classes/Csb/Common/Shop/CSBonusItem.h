#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

class CSBonusItem : public BaseCsb {
public:
    explicit CSBonusItem(BonusItemDTO reward) : BaseCsb("gacha_bonus_list.csb"), _reward(std::move(reward)) {}
    bool init() override;

private:
    BonusItemDTO _reward;
};
