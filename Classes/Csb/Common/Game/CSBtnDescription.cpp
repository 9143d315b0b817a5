#include "Csb/Common/Game/CSBtnDescription.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSBtnDescription::init() {
    BaseCsb::init();
    getCsb()->setVisible(false);
    auto tapped = [this] { notify(onTap); };
    addButton("//btn_buy", tapped)->setDeliberate();
    addButton("//btn_move", tapped);
    addButton("//btn_tab_premium", tapped);
    addButton("//btn_change", tapped);
    addButton("//btn_sell", [this] { notify(onTapSale); });
    setType(_type);
    if (_type == Type::Exchange)
        setExchangeCount(0);
    else
        setCount(0);
    return true;
}

void CSBtnDescription::hide() {
    getCsb()->setVisible(false);
    stopAnimation();
}

void CSBtnDescription::setType(Type type) {
    _type = type;
    switch (type) {
    case Type::Buy: return gotoStartFrameAndPause("01");
    case Type::Place: return gotoStartFrameAndPause("02");
    case Type::PlaceOrSell: return gotoEndFrameAndPause("05");
    case Type::Move: return gotoEndFrameAndPause("08");
    case Type::Closed: return gotoStartFrameAndPause("03");
    case Type::Exchange: return gotoStartFrameAndPause("06");
    case Type::Hidden: return hide();
    }
}

void CSBtnDescription::setSaleBtnEnabled(bool enabled) { getButtonWick("//btn_sell")->setUnlocked(enabled); }

void CSBtnDescription::setLockBtn(BtnExchangeType type) {
    getButtonWick(type == BtnExchangeType::Buy ? "//btn_buy" : "//btn_change")->lock();
}

void CSBtnDescription::setExchangeBtnImage(BtnExchangeType type) {
    switch (type) {
    case BtnExchangeType::Large: return getButton("//btn_change")->setPictures("btn_size_L.png", "btn_size_L.png");
    case BtnExchangeType::Small: return getButton("//btn_change")->setPictures("btn_size_S.png", "btn_size_S.png");
    case BtnExchangeType::Buy: return getButton("//btn_buy")->setPictures("btn_change.png", "btn_change.png");
    }
}

void CSBtnDescription::setExchangeTicket(const std::string& picture) {
    for (const char* ticket : {"money_node/BG_ticket", "money_node/BG_ticket_eve"})
        need<Panel>(getCsb(), ticket)->setBackgroundPicture(picture);
    need(getCsb(), "money_node/ticket")->setVisible(false);  // the plate's picture includes a ticket
}

void CSBtnDescription::setNeedTicketCount(int count) {
    need<Text>(getCsb(), "money_node/Text_01")->setText(PWUtils::StringUtil::commaFormat(count));
}

void CSBtnDescription::setNeedCoinCount(int count) {
    setNeedTicketCount(count);
    need(getCsb(), "money_node/ticket")->setVisible(false);
    need(getCsb(), "money_node/coin")->setVisible(true);
}

void CSBtnDescription::setPurchaseLocked(bool locked) { need(getCsb(), "money_node")->setOpacity(locked ? 76 : 255); }

void CSBtnDescription::setVisibleCount(bool visible) {
    need(getCsb(), "Text_X")->setVisible(visible);
    need(getCsb(), "Text_01")->setVisible(visible);
}

// Moves the text's anchor to its bottom left corner, so that it can be lined up with other texts.
static void anchorAtCorner(Node* text) {
    Rect box = text->boundingBox();
    text->setAnchor({0, 0});
    text->setPosition({box.x, box.y});
}

void CSBtnDescription::setCount(int count) {
    setVisibleCount(count > 1);
    auto *times = need<Text>(getCsb(), "Text_X"), *number = need<Text>(getCsb(), "Text_01");
    anchorAtCorner(number);
    number->setText(std::to_string(count));
    anchorAtCorner(times);
    float width = times->size().width + number->size().width;
    times->setX(getButton("//btn_tab_premium")->position().x - width / 2);
    number->setX(times->position().x + times->size().width);
}

void CSBtnDescription::setExchangeCount(int count) {
    setVisibleCount(true);
    auto* number = need<Text>(getCsb(), "Text_01");
    anchorAtCorner(number);
    number->setText(std::to_string(count));
}
