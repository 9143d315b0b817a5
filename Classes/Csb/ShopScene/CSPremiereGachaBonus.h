#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// The framed list of the bonuses that come with a premiere gacha's daily draw. It is as high as its lines need.
class CSPremiereGachaBonus : public BaseCsb {
public:
    explicit CSPremiereGachaBonus(std::vector<BonusItemDTO> items)
        : BaseCsb("shop_gacha_list3_9.csb"), _items(std::move(items)) {}
    bool init() override;

private:
    std::vector<BonusItemDTO> _items;
};
