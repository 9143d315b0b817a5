#include "Csb/ShopScene/CSPopupShopCListSale.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupShopCListSale::init() {
    CSPopupShopCList::init();
    need<Text>(getCsb(), "//Text_compare")->setText(std::to_string(_comparePrice) + "円");
    return true;
}
