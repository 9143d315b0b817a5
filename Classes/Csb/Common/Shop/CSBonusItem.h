#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// One line of a list of rewards.
class CSBonusItem : public BaseCsb {
public:
    explicit CSBonusItem(BonusItemDTO item) : BaseCsb("gacha_bonus_list.csb"), _item(std::move(item)) {}
    bool init() override;

private:
    BonusItemDTO _item;
};
