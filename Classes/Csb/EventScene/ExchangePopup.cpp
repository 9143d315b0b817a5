#include "Csb/EventScene/ExchangePopup.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "engine/ui/Text.h"

using namespace engine;

bool ExchangePopup::init() {
    BasePopup::init();
    need<Text>(window(), "Text_01")->setText(offer().furniture_title);
    need<Text>(window(), "Text_02")->setText(offer().furniture_desc);
    return true;
}

void ExchangePopup::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}

CSBtnDescription* ExchangePopup::addExchangeButton(const std::string& nodeName, int price, std::function<void()> buy) {
    auto* button = addPart<CSBtnDescription>(this, need(window(), nodeName), CSBtnDescription::Type::Exchange);
    button->setExchangeTicket(events()->getEventInfo(offer().event_id).exchange_ticket_line_image);
    button->setNeedTicketCount(price);
    button->onTap = [this, buy = std::move(buy)] { askToBuy(buy); };
    button->show();
    return button;
}

void ExchangePopup::askToBuy(std::function<void()> buy) {
    // The question's only button means "yes". The player says "no" by closing the question.
    auto* question =
        make<CSPopupSelect>(events()->getSharedTexts().doll_exchange_confirm, CSPopupSelect::Type::OneButton);
    question->onTapYes = [this, buy = std::move(buy)] {
        buy();
        updateButtons();  // the remaining tickets may be too few for another purchase
    };
    openPopup(this, question);
}

bool ExchangePopup::canPay(int price) const {
    return events()->getProgress(offer().event_id).doll_ticket_count >= price;
}
