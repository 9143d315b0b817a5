#pragma once
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BaseCsb.h"

// An offer of the item shop: a cell of the shop's grid, with its price in coins, or a part of the popup that sells it,
// which shows the price itself. In the popup, `drawn` is the node of the popup's layout.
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
