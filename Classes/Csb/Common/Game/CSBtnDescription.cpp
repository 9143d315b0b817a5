#include "Csb/Common/Game/CSBtnDescription.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;

// Adds all buttons that an item can have. setType() then shows only those that suit the item, and never more than one
// of those that call `onTap`.
bool CSBtnDescription::init() {
    BaseCsb::init();
    getCsb()->setVisible(false);  // until show() is called
    addButton("//btn_buy", [this] { notify(onTap); })->ignoreHastyTaps();
    addButton("//btn_move", [this] { notify(onTap); });         // places the item in a room
    addButton("//btn_tab_premium", [this] { notify(onTap); });  // a wider button, which also places the item
    addButton("//btn_change", [this] { notify(onTap); });       // exchanges tickets for the item
    addButton("//btn_sell", [this] { notify(onTapSale); });
    setType(_type);
    // 0 is a placeholder: screens that show how many copies of the item the player owns set the count later.
    if (_type == Type::Exchange)
        setExchangeCount(0);  // shows "0"
    else
        setCount(0);  // shows nothing
    return true;
}

void CSBtnDescription::hide() {
    getCsb()->setVisible(false);
    stopAnimation();
}

// The layout has an animation for each type, which shows only the buttons that belong to it.
static const char* animationOf(CSBtnDescription::Type type) {
    using enum CSBtnDescription::Type;
    switch (type) {
    case Buy: return "01";    // "buy", and the price
    case Place: return "02";  // a wide button, "place in a room"
    case PlaceOrSell: return "05";
    case Move: return "08";      // a small button, "place"
    case Closed: return "03";    // "not for sale yet", and the price
    case Exchange: return "06";  // "exchange", and the price in an event's tickets
    case Hidden: break;
    }
    return "";
}

void CSBtnDescription::setType(Type type) {
    _type = type;
    if (type == Type::Hidden)
        hide();
    else
        gotoStartFrameAndPause(animationOf(type));
}

void CSBtnDescription::setSaleBtnEnabled(bool enabled) { getButtonWick("//btn_sell")->setUnlocked(enabled); }

void CSBtnDescription::setLockBtn(BtnExchangeType type) {
    getButtonWick(type == BtnExchangeType::Buy ? "//btn_buy" : "//btn_change")->lock();
}

void CSBtnDescription::setExchangeBtnImage(BtnExchangeType type) {
    switch (type) {
    case BtnExchangeType::Large: getButton("//btn_change")->setPictures("btn_size_L.png", "btn_size_L.png"); break;
    case BtnExchangeType::Small: getButton("//btn_change")->setPictures("btn_size_S.png", "btn_size_S.png"); break;
    case BtnExchangeType::Buy: getButton("//btn_buy")->setPictures("btn_change.png", "btn_change.png"); break;
    }
}

void CSBtnDescription::setExchangeTicket(const std::string& picture) {
    for (const char* ticket : {"money_node/BG_ticket", "money_node/BG_ticket_eve"})
        need<Panel>(getCsb(), ticket)->setBackgroundPicture(picture);
    need(getCsb(), "money_node/ticket")->setVisible(false);  // `picture` includes a ticket
}

void CSBtnDescription::setNeedTicketCount(int count) {
    need<Text>(getCsb(), "money_node/Text_01")->setText(PWUtils::StringUtil::commaFormat(count));
}

void CSBtnDescription::setCoinPrice(int price) {
    setNeedTicketCount(price);  // both prices use the same text
    need(getCsb(), "money_node/ticket")->setVisible(false);
    need(getCsb(), "money_node/coin")->setVisible(true);
}

void CSBtnDescription::setPurchaseLocked(bool locked) {
    constexpr int lockedOpacity = 76;
    need(getCsb(), "money_node")->setOpacity(locked ? lockedOpacity : 255);
}

void CSBtnDescription::setVisibleCount(bool visible) {
    need(getCsb(), "Text_X")->setVisible(visible);
    need(getCsb(), "Text_01")->setVisible(visible);
}

// So that the text can be lined up with other texts.
static void anchorAtCorner(Node* text) {
    const Rect box = text->boundingBox();
    text->setAnchor({0, 0});
    text->setPosition({box.x, box.y});
}

// Centres the text, such as "owned x 10", below the button.
void CSBtnDescription::setCount(int ownedCount) {
    setVisibleCount(ownedCount > 1);
    auto* caption = need<Text>(getCsb(), "Text_X");
    auto* number = need<Text>(getCsb(), "Text_01");
    anchorAtCorner(caption);
    anchorAtCorner(number);
    number->setText(std::to_string(ownedCount));

    const float middleOfButton = getButton("//btn_tab_premium")->position().x;
    const float widthOfBoth = caption->size().width + number->size().width;
    const float leftEdge = middleOfButton - widthOfBoth / 2;
    caption->setX(leftEdge);
    number->setX(leftEdge + caption->size().width);
}

void CSBtnDescription::setExchangeCount(int ownedCount) {
    setVisibleCount(true);
    auto* number = need<Text>(getCsb(), "Text_01");
    anchorAtCorner(number);
    number->setText(std::to_string(ownedCount));
}
