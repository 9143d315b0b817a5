#include "Csb/ShopScene/CSPopupShopCList.h"
#include "Module/UI/FittedText.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;

// One pack of coins, which the player buys with real money. Some packs come with a bonus of more coins.
bool CSPopupShopCList::init() {
    BaseCsb::init();
    constexpr const char *withBonus = "02", *withoutBonus = "01";
    playAnimation(_pack.bonus ? withBonus : withoutBonus);
    need<Text>(getCsb(), "//Text_amount")->setText(std::to_string(_pack.amount) + "枚");
    need<Text>(getCsb(), "//Text_bonus")->setText("おまけ＋" + std::to_string(_pack.bonus) + "枚");
    updatePrice(std::to_string(_pack.price) + "円");  // replaced by the price from the app store if that is known
    addButton("//btn_buy_02", [this] { notify(onTapPurchase); });
    return true;
}

void CSPopupShopCList::updatePrice(const std::string& price) {
    constexpr float maxWidth = 146;
    setFittedText(need<Text>(getCsb(), "//Text_price"), price, maxWidth);
}

void CSPopupShopCList::setCoinPileSize(int size) {
    constexpr int pictureCount = 7;
    const std::string number = std::to_string(std::min(size, pictureCount));
    need<Sprite>(getCsb(), "//coins")->setPicture("popup_coin_BG_" + number + ".png");
}
