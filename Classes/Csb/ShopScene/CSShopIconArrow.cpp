#include "Csb/ShopScene/CSShopIconArrow.h"

bool CSShopIconArrow::init() {
    BaseCsb::init();
    playAnimation("wait", /*loop=*/true);
    return true;
}
