#include "Csb/ShopScene/CSPopupShopCList.h"
#include "Module/UI/FittedText.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

bool CSPopupShopCList::init() {
    BaseCsb::init();
    playAnimation(_pack.bonus ? "02" : "01");
    need<Text>(getCsb(), "//Text_amount")->setText(std::to_string(_pack.amount) + "枚");
    need<Text>(getCsb(), "//Text_bonus")->setText("おまけ＋" + std::to_string(_pack.bonus) + "枚");
    updatePrice(std::to_string(_pack.price) + "円");
    addButton("//btn_buy_02", [this] { notify(onTapPurchase); });
    return true;
}

void CSPopupShopCList::updatePrice(const std::string& price) {
    constexpr float room = 146;
    setFittedText(need<Text>(getCsb(), "//Text_price"), price, room);
}

void CSPopupShopCList::setHeap(int size) {
    constexpr int largest = 7;
    need<Sprite>(getCsb(), "//coins")->setPicture("popup_coin_BG_" + std::to_string(std::min(size, largest)) + ".png");
}
