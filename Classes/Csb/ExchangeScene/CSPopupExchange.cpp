#include "Csb/ExchangeScene/CSPopupExchange.h"
#include "Csb/Common/Game/CSBtn.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Utils/StringUtil.h"
#include "engine/platform/System.h"
#include "engine/ui/Text.h"

using namespace engine;

// Asks whether to buy an item of the exchange for medals.
bool CSPopupExchange::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* itemName = need<Text>(window, "Text_01");
    auto* question = need<Text>(window, "Text_02");
    const std::string price = PWUtils::StringUtil::commaFormat(_offer.exchangeItem.price);
    itemName->setText(_offer.itemName);
    question->setText("をメダル" + price + "個と交換しますか？");
    const bool goesToGiftBox = _offer.exchangeItem.item_type != GoodsCode::story;
    Node* giftBoxNotice = need(window, "Text_03");
    giftBoxNotice->setVisible(goesToGiftBox);
    auto* button = addPart<CSBtn>(this, need(window, "btn"), "btn_text_ClearingHouse.png");
    button->onTap = [this] { onTapYes(); };
    button->getButtonWick("//btn")->ignoreHastyTaps();  // else a double tap on the offer could pay for it
    return true;
}

void CSPopupExchange::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}

void CSPopupExchange::onTapYes() {
    const bool isExchanged = casino()->exchangeItem(_offer);
    if (!isExchanged) showMessageBox("交換に失敗しました", "");
    hide([this, isExchanged] {
        // Also after a failure: the offer may have ended, and its button must then be locked.
        dispatchEvent(GameEvent::updateExchangeItem, _offer);
        if (isExchanged) onExchanged();
    });
}
