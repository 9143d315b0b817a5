#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// The bonuses of the daily draw.
class CSPremiereGachaBonus : public BaseCsb {
public:
    explicit CSPremiereGachaBonus(std::vector<BonusItemDTO> items)
        : BaseCsb("shop_gacha_list3_9.csb"), _items(std::move(items)) {}
    bool init() override;

private:
    std::vector<BonusItemDTO> _items;
};
