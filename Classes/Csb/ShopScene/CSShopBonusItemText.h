#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// A bonus of a purchase in one line, which is centred on the node's position. Room items and clothes have no icon.
class CSShopBonusItemText : public BaseCsb {
public:
    explicit CSShopBonusItemText(const BonusItemDTO& item)
        : CSShopBonusItemText(item, "popup_shop_C_list2_text.csb", "") {}
    bool init() override;

protected:
    CSShopBonusItemText(const BonusItemDTO& item, std::string file, std::string suffix)
        : BaseCsb(std::move(file)), _item(item), _suffix(std::move(suffix)) {}

private:
    BonusItemDTO _item;
    std::string _suffix;  // follows the name of the bonus, such as "!!おまけ付!!" (extra included)
};
