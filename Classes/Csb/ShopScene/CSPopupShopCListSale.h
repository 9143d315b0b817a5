#pragma once
#include "Csb/ShopScene/CSPopupShopCList.h"
#include "DataModel/Shop/VirtualCoinSaleEntity.h"

// A pack of coins at a special price, with the ordinary one crossed out.
class CSPopupShopCListSale : public CSPopupShopCList {
public:
    explicit CSPopupShopCListSale(const VirtualCoinSaleEntity& sale)
        : CSPopupShopCList(sale, "popup_shop_C_list2_sale.csb"), _ordinaryPrice(sale.compare_price) {}
    bool init() override;
    void updatePrice(const std::string& price) override;

private:
    int _ordinaryPrice;
};
