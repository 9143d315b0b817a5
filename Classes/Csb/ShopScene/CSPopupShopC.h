#pragma once
#include "Csb/ShopScene/CSPopupShopCList.h"
#include "Module/UI/BasePopup.h"

// The coin shop: packs of coins at a special price first, then the ordinary ones. It asks before it sells, and leaves
// after a purchase. Any screen opens it by "EVENT_CUSTOM_SHOW_POPUP_PURCHASE_PLUTIUM".
class CSPopupShopC : public BasePopup {
public:
    CSPopupShopC() : BasePopup("popup_shop_C.csb") {}
    bool init() override;

    std::function<void(int packType)> onPurchased;

protected:
    void addBtnEvent() override;

private:
    void addRow(CSPopupShopCList* row);
    void updatePrices();
    void confirm(const VirtualCoinEntity& pack);
    void purchase(const VirtualCoinEntity& pack);

    std::vector<CSPopupShopCList*> _rows;
};
