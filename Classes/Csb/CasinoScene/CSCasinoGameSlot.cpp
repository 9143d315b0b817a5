#include "Csb/CasinoScene/CSCasinoGameSlot.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSCasinoGameSlot::init() {
    BaseCsb::init();
    const int price = casino()->getSlotCostInfo().value_or(CasinoCostEntity()).cost;
    need<Text>(getCsb(), "btn_play/slots_ticket_2/Text_02")->setText(std::to_string(price));
    addButton(0, getCsb(), "//btn_play", [this] { play(); });
    updateTicketCount();
    return true;
}

void CSCasinoGameSlot::updateTicketCount() {
    need<Text>(getCsb(), "slots_ticket/Text_01")->setText(std::to_string(player().ticket));
}

void CSCasinoGameSlot::play() {
    const bool hasPaid = casino()->fillSlotCountByTicket();
    if (hasPaid) clearBtnFunc();  // a second tap must not pay again
    onTapPlay(hasPaid);
}
