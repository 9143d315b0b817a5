#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// What comes on top of the one draw that a premiere gacha has each day: a framed column, as high as its lines.
class CSPremiereGachaBonus : public BaseCsb {
public:
    explicit CSPremiereGachaBonus(std::vector<BonusItemDTO> items)
        : BaseCsb("shop_gacha_list3_9.csb"), _items(std::move(items)) {}
    bool init() override;

private:
    std::vector<BonusItemDTO> _items;
};
