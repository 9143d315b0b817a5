#pragma once
#include "Csb/Common/Shop/CSPopupBonusBase.h"
#include "DataModel/Shop/BonusItemDTO.h"

// A CSPopupBonusBase for a ready-made list of items under a text, such as the rewards of a battle.
class CSPopupBonus : public CSPopupBonusBase {
public:
    CSPopupBonus(std::string text, std::vector<BonusItemDTO> items)
        : _text(std::move(text)), _items(std::move(items)) {}
    bool init() override;

private:
    std::string _text;
    std::vector<BonusItemDTO> _items;
};
