#include "Csb/SlotScene/CSPopupSlotPromotion.h"
#include "Csb/CasinoScene/CSBtnTV.h"
#include "Csb/CasinoScene/SlotPrice.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Module/UI/AmountText.h"

using namespace engine;

bool CSPopupSlotPromotion::init() {
    BasePopup::init();
    Node* balloon = need(getCsb(), "slot_SpeechBalloon_BG");
    _video = addPart<CSBtnTV>(this, need(balloon, "node_btn_TV"));
    need<Text>(balloon, "Text_01")->setText(casino()->withSlotPrice(casino()->getCasinoCharaInfo().promo_in_slot_text));
    _price = need<Text>(balloon, "btn/slots_ticket_02/Text_03");
    updateSlotPrice(_price);
    updateCurrTicketCount();
    return true;
}

void CSPopupSlotPromotion::show(std::function<void()> shown) {
    BasePopup::show(std::move(shown));
    _video->show();
}

void CSPopupSlotPromotion::updateCurrTicketCount() {
    showPlainAmount(need<Text>(getCsb(), "slot_SpeechBalloon_BG/slots_ticket/Text_02"), player().ticket);
}

void CSPopupSlotPromotion::addBtnEvent() {
    addButton("//btn", [this] { onTapPlayMore(); })->setDeliberate();
}

void CSPopupSlotPromotion::onTapPlayMore() {
    const bool hasPriceChanged = updateSlotPrice(_price);
    if (hasPriceChanged) return;  // the player has to see it first
    const bool isBought = casino()->extendSlotCountByTicket();
    if (isBought) {
        hide();
        onBought();
    } else {
        onRefused();
    }
}
