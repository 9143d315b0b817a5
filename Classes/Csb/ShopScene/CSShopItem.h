#pragma once
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BaseCsb.h"

// An offer of the item shop as a cell, with its price in coins. In a popup, which tells the price itself, it takes over
// the popup's node.
class CSShopItem : public BaseCsb {
public:
    explicit CSShopItem(const ShopItemDTO& offer, engine::Node* drawn = nullptr)
        : BaseCsb("shop_item.csb", drawn), _offer(offer), _isInPopup(drawn) {}
    bool init() override;
    std::function<void()> onTapPanel;

private:
    ShopItemDTO _offer;
    bool _isInPopup;
};
