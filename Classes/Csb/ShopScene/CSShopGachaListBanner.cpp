#include "Csb/ShopScene/CSShopGachaListBanner.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSShopGachaListBanner::init() {
    BaseCsb::init();
    need<Sprite>(getCsb(), "banner")->setPicture("banner_l/" + _imagePath + ".png");
    addButton("//btn_Detail", [this] { onTapDetailBtn(); });
    return true;
}
