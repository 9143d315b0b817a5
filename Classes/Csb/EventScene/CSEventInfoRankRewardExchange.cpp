#include "Csb/EventScene/CSEventInfoRankRewardExchange.h"
#include "Csb/Common/Event/CSEventDayBanner.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"
#include "Service/Event/EventService.h"
#include "engine/draw/Sprite.h"

using namespace engine;

// Shows how many doll tickets the player has, and until when they can be exchanged.
bool CSEventInfoRankRewardExchange::init() {
    BaseCsb::init();
    need<Sprite>(getCsb(), "ticket")->setPicture(events()->getEventInfo(_eventId).exchange_ticket_image);
    const ReceiptInfoEntity period = events()->dolls.getReceiptInfo(_eventId).value_or(ReceiptInfoEntity());
    const std::string lastDay = events()->getDollExchangeLimitTerm(_eventId) + "まで";
    auto* periodText = need<Text>(getCsb(), "Text_02");
    periodText->setText(CSEventDayBanner::getPeriodText(period, lastDay));
    addButton("//btn_ranking", [] { dispatchEvent(GameEvent::showPopupRankingList); });
    updateTicketCount();
    listen(GameEvent::ownedChanged, [this] { updateTicketCount(); });
    return true;
}

void CSEventInfoRankRewardExchange::updateTicketCount() {
    showPlainAmount(need<Text>(getCsb(), "Text_01"), events()->getProgress(_eventId).doll_ticket_count);
}
