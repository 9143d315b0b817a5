#include "Csb/Common/Shop/CSBtnGacha.h"
#include "GameManager.h"
#include "Service/Shop/CoinService.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

using enum CSBtnGacha::BtnType;

static const std::map<CSBtnGacha::BtnType, const char*> animations{
    {TooFewCoins, "03"},
    {Buy, "04"},
    {UseGoldDie, "10"},
    {UseSilverDie, "11"},
    {BuyGoldDie, "10_shop"},
    {BuySilverDie, "11_shop"},
    {Waiting, "02"},
    {PaidDraw, "01"},
    {SingleDraw, "08"},
    {TenDraws, "07"},
    {TenDrawsWithBonus, "07_bonus"},
    {Pay, "17"},
    {DrawnToday, "off"},
};

bool CSBtnGacha::init() {
    BaseCsb::init();
    addButton("//btn_next", [this] { notify(onTap); });
    return true;
}

// An empty label keeps the layout's text, such as "draw".
static void showLabel(Node* layoutNode, const CSBtnGacha::Label& label) {
    auto* text = need<Text>(layoutNode, "//text_1");
    auto* picture = need<Sprite>(layoutNode, "//text_4");
    const bool hasText = !label.text.empty(), hasPicture = !label.picture.empty();
    if (hasText) text->setText(label.text);
    if (hasPicture) picture->setPicture(label.picture);
    text->setVisible(!hasPicture);
    picture->setVisible(hasPicture);
}

// Shows what a tap on the button does, such as to draw an item. It does nothing until the server has told how many
// coins the player has (Waiting), nor after a gacha's daily draw, when the button says "again tomorrow" (DrawnToday).
void CSBtnGacha::setBtnType(BtnType type, const Label& label) {
    constexpr int dimmedOpacity = 76;
    const bool canBeTapped = type != Waiting && type != DrawnToday;
    const bool isLoop = type == TenDrawsWithBonus;  // the sign "bonus" on the button keeps moving
    playAnimation(animations.at(type), isLoop);
    getCsb()->setOpacity(type == Waiting ? dimmedOpacity : 255);
    getButton("//btn_next")->setTouchEnabled(canBeTapped);
    showLabel(getCsb(), label);
}

void CSBtnGacha::setSalePrice(int price) { need<Text>(getCsb(), "//Text_01")->setText(std::to_string(price)); }

void CSBtnGacha::setAddupSalePrice(int price) {
    const CoinShares shares = coins()->getShares(price);
    setSalePrice(shares.paid);
    need<Text>(getCsb(), "//Text_02")->setText(std::to_string(shares.free));
}
