#pragma once
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BaseCsb.h"

// An offer of the item shop: a cell with its price in coins or, on a popup's `layoutNode`, without one.
class CSShopItem : public BaseCsb {
public:
    explicit CSShopItem(const ShopItemDTO& offer, engine::Node* layoutNode = nullptr)
        : BaseCsb("shop_item.csb", layoutNode), _offer(offer), _isInPopup(layoutNode) {}
    bool init() override;
    std::function<void()> onTapPanel;

private:
    void showAmount(engine::Node* layoutNode);

    ShopItemDTO _offer;
    bool _isInPopup;
};
