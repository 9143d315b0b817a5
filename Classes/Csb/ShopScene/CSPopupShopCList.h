#pragma once
#include "DataModel/BonusItemDTO.h"
#include "DataModel/VirtualCoinSaleEntity.h"
#include "Module/UI/BaseCsb.h"

// A pack of coins in the coin shop, as a row with its price.
class CSPopupShopCList : public BaseCsb {
public:
    explicit CSPopupShopCList(const VirtualCoinEntity& pack) : CSPopupShopCList(pack, "popup_shop_C_list2.csb") {}
    bool init() override;

    const VirtualCoinEntity& getCoinInfo() const { return _pack; }
    std::function<void()> onTapPurchase;
    void updatePrice(const std::string& price);
    void setHeap(int size);  // larger packs show more coins, from 1 to 4

protected:
    CSPopupShopCList(const VirtualCoinEntity& pack, std::string file) : BaseCsb(std::move(file)), _pack(pack) {}

private:
    VirtualCoinEntity _pack;
};

// The same for a pack at a special price, beside what it costs otherwise.
class CSPopupShopCListSale : public CSPopupShopCList {
public:
    explicit CSPopupShopCListSale(const VirtualCoinSaleEntity& sale)
        : CSPopupShopCList(sale, "popup_shop_C_list2_sale.csb"), _comparePrice(sale.compare_price) {}
    bool init() override;

private:
    int _comparePrice;
};

// What a campaign adds to the pack above: as high as its lines.
class CSPopupShopCListBonus : public BaseCsb {
public:
    explicit CSPopupShopCListBonus(std::vector<BonusItemDTO> items)
        : BaseCsb("popup_shop_C_list2_com1.csb"), _items(std::move(items)) {}
    bool init() override;

private:
    std::vector<BonusItemDTO> _items;
};
