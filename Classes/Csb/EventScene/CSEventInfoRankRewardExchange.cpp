#include "Csb/EventScene/CSEventInfoRankRewardExchange.h"
#include "Csb/Common/Event/CSEventDayBanner.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Module/UI/AmountText.h"
#include "Service/Event/EventService.h"
#include "engine/draw/Sprite.h"

using namespace engine;

// Shows how many doll tickets the player has, and until when they can be exchanged for dolls and clothes.
bool CSEventInfoRankRewardExchange::init() {
    BaseCsb::init();
    need<Sprite>(getCsb(), "ticket")->setPicture(events()->getEventInfo(_eventId).exchange_ticket_image);
    const auto exchangePeriod = events()->dolls.getExchangePeriod(_eventId).value_or(ExchangePeriod());
    need<Text>(getCsb(), "Text_02")->setText(CSEventDayBanner::getPeriodEndText(exchangePeriod));
    addButton("//btn_ranking", [] { dispatchEvent(GameEvent::showPopupRankingList); });
    updateTicketCount();
    listen(GameEvent::ownedChanged, [this] { updateTicketCount(); });
    return true;
}

void CSEventInfoRankRewardExchange::updateTicketCount() {
    showPlainAmount(need<Text>(getCsb(), "Text_01"), events()->getProgress(_eventId).doll_ticket_count);
}
