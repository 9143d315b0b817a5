#include "Csb/CasinoScene/CSCasinoGameSlot.h"
#include "Csb/CasinoScene/SlotPrice.h"
#include "Csb/Common/Shop/OwnedText.h"

using namespace engine;

// Here the player pays for several games at the slot machine at once, with tickets.
bool CSCasinoGameSlot::init() {
    BaseCsb::init();
    _price = need<Text>(getCsb(), "btn_play/slots_ticket_2/Text_02");
    updateSlotPrice(_price);
    addButton("//btn_play", [this] { play(); })->ignoreHastyTaps();
    auto* ownedTickets = need<Text>(getCsb(), "slots_ticket/Text_01");
    showOwnedCount(ownedTickets, Goods::of(GoodsCode::ticket));
    return true;
}

void CSCasinoGameSlot::play() {
    const bool hasPriceChanged = updateSlotPrice(_price);
    if (hasPriceChanged) return;  // the player first sees the new price, and may tap again
    const bool hasPaid = casino()->fillSlotCountByTicket();
    if (hasPaid) clearBtnFunc();
    onTapPlay(hasPaid);
}
