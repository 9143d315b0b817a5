#include "Csb/ShopScene/CSShopIconArrow.h"

bool CSShopIconArrow::init() {
    BaseCsb::init();
    playAnimation("wait", true);
    return true;
}
