#include "Csb/SlotScene/CSPopupSlotPromotion.h"
#include "Csb/CasinoScene/CSBtnTV.h"
#include "Csb/CasinoScene/SlotPrice.h"
#include "Csb/Common/Shop/OwnedText.h"

using namespace engine;

// When the player has no games left on the slot machine, the casino's host offers more for tickets.
bool CSPopupSlotPromotion::init() {
    BasePopup::init();
    Node* balloon = need(getCsb(), "slot_SpeechBalloon_BG");
    _videoButton = addPart<CSBtnTV>(this, need(balloon, "node_btn_TV"));  // offers tickets for watching a video
    auto* offer = need<Text>(balloon, "Text_01");
    offer->setText(casino()->fillInSlotOffer(casino()->getCasinoCharaInfo().promo_in_slot_text));
    _priceText = need<Text>(balloon, "btn/slots_ticket_02/Text_03");
    updateSlotPrice(_priceText);
    auto* ownedTickets = need<Text>(balloon, "slots_ticket/Text_02");
    showOwnedCount(ownedTickets, Goods::of(GoodsCode::ticket));
    return true;
}

void CSPopupSlotPromotion::show(std::function<void()> onShown) {
    BasePopup::show(std::move(onShown));
    _videoButton->show();
}

void CSPopupSlotPromotion::addBtnEvent() {
    addButton("//btn", [this] { onTapPlayMore(); })->ignoreHastyTaps();
}

void CSPopupSlotPromotion::onTapPlayMore() {
    const bool hasPriceChanged = updateSlotPrice(_priceText);
    if (hasPriceChanged) return;  // the player has not seen the new price
    const bool isBought = casino()->buyMoreSlotGames();
    if (isBought) {
        hide();
        onBought();
    } else {
        onCannotBuy();  // too few tickets, or the casino has closed
    }
}
