#include "Csb/ShopScene/CSPopupShopCListSale.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupShopCListSale::init() {
    CSPopupShopCList::init();
    need<Text>(getCsb(), "//Text_compare")->setText(std::to_string(_ordinaryPrice) + "円");
    return true;
}

void CSPopupShopCListSale::updatePrice(const std::string& price) {
    CSPopupShopCList::updatePrice(price);
    // The ordinary price is in yen.
    const bool isComparable = price.ends_with("円");
    for (const char* part : {"//Text_compare", "//line"}) need(getCsb(), part)->setVisible(isComparable);
}
