#pragma once
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BaseCsb.h"

// An offer of the item shop. In the shop's grid, the offer is a cell with its price in coins. In the popup that sells
// the offer, `layoutNode` is a node of the popup's layout, and the price is hidden, as the popup shows the price
// elsewhere.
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
