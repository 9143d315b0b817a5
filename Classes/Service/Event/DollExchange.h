#pragma once
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventExchangeClothesDTO.h"
#include "DataModel/Event/EventExchangeItemDTO.h"
#include "DataModel/Event/ReceiptInfoEntity.h"
#include <optional>
#include <string>
#include <vector>

// Doll tickets, which a place in an event's ranking earns, and the clothes and dolls that they buy once it is over.
class DollExchange {
public:
    // ---- Offers ----
    std::vector<EventBaseEntity> getEventInfoOnExchange() const;  // the latest first
    // The period for receiving and spending its tickets.
    std::optional<ReceiptInfoEntity> getReceiptInfo(int eventId) const;
    std::vector<ReceiptInfoEntity> getOpenReceipts() const;
    std::string getDollExchangeLimitTerm(int eventId) const;             // "" when the exchange has no end
    std::optional<std::int64_t> getDollExchangeDays(int eventId) const;  // from the event's end to that of the exchange
    std::vector<EventExchangeClothesDTO> getEventExchangeClothesList(int eventId) const;
    std::vector<EventExchangeItemDTO> getEventExchangeFurnitureList(int eventId) const;

    // ---- Exchanging. False: too few tickets, or the clothes are the player's already ----
    enum class DollSize { Large, Small };
    bool exchangeClothes(const EventExchangeClothesDTO& offer);
    bool exchangeDoll(const EventExchangeItemDTO& offer, DollSize size);

    // ---- Tickets ----
    void addDollTickets(int eventId, int tickets, int compensation);
    void recoverDollTicketIfNeeded(int eventId);  // restores tickets that older builds lost

    // ---- Recounts ----
    void validateDollCount();  // at the start; ends with GameEvent::validateDollTicketCount
    bool wereDollsRecounted = false, wereTicketsRestored = false;
    std::string popRecountNotice();  // the message about one of these, once; "" when there is none

private:
    template <class Give> bool exchange(int eventId, int price, const std::string& item, Give give);
};
