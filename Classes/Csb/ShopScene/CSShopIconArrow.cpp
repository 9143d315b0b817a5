#include "Csb/ShopScene/CSShopIconArrow.h"

bool CSShopIconArrow::init() {
    BaseCsb::init();
    loopAnimation("wait");
    return true;
}
