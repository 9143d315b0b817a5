#pragma once
#include "DataModel/Shop/VirtualCoinEntity.h"
#include "Module/UI/BaseCsb.h"

// A pack of coins with its price.
class CSPopupShopCList : public BaseCsb {
public:
    explicit CSPopupShopCList(const VirtualCoinEntity& pack) : CSPopupShopCList(pack, "popup_shop_C_list2.csb") {}
    bool init() override;

    const VirtualCoinEntity& getCoinInfo() const { return _pack; }
    std::function<void()> onTapPurchase;
    virtual void updatePrice(const std::string& price);  // such as "1200円"
    void setCoinPileSize(int size);                      // 1 to 7

protected:
    CSPopupShopCList(const VirtualCoinEntity& pack, std::string file) : BaseCsb(std::move(file)), _pack(pack) {}

private:
    VirtualCoinEntity _pack;
};
