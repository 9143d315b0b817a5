#include "Csb/ShopScene/CSPopupShopCListSale.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupShopCListSale::init() {
    CSPopupShopCList::init();
    need<Text>(getCsb(), "//Text_compare")->setText(std::to_string(_comparePrice) + "円");
    return true;
}

void CSPopupShopCListSale::updatePrice(const std::string& price) {
    CSPopupShopCList::updatePrice(price);
    const bool isInYen = price.ends_with("円");  // as the price without the sale, which has no other money
    for (const char* part : {"//Text_compare", "//line"}) need(getCsb(), part)->setVisible(isInYen);
}
