#pragma once
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventExchangeClothesDTO.h"
#include "DataModel/Event/EventExchangeItemDTO.h"
#include "DataModel/Event/ReceiptInfoEntity.h"
#include <optional>
#include <string>
#include <vector>

// The exchange for doll tickets. A place in an event's ranking earns tickets, which buy clothes and dolls once the
// event is over. A "receipt" is the period in which an event's tickets can be received and spent.
class DollExchange {
public:
    // ---- Offers ----
    std::vector<EventBaseEntity> getEventInfoOnExchange() const;  // the events that it has offers for, latest first
    std::optional<ReceiptInfoEntity> getReceiptInfo(int eventId) const;  // the event's exchange period
    std::vector<ReceiptInfoEntity> getOpenReceipts() const;              // the exchange periods that run now
    std::string getDollExchangeLimitTerm(int eventId) const;  // when the exchange ends, as a text; "": it has no end
    // How many days the exchange stays open after the event's last day; nullopt when that cannot be told.
    std::optional<std::int64_t> getDollExchangeDays(int eventId) const;
    std::vector<EventExchangeClothesDTO> getEventExchangeClothesList(int eventId) const;  // the clothes on offer
    std::vector<EventExchangeItemDTO> getEventExchangeFurnitureList(int eventId) const;   // the dolls on offer

    // ---- Exchanging. Returns false when the tickets are too few, or the player has the clothes already ----
    enum class DollSize { Large, Small };
    bool exchangeClothes(const EventExchangeClothesDTO& offer);
    bool exchangeDoll(const EventExchangeItemDTO& offer, DollSize size);

    // ---- Tickets ----
    void addDollTickets(int eventId, int tickets, int compensation);  // `compensation`: how many replace lost ones
    void recoverDollTicketIfNeeded(int eventId);                      // restores tickets that older versions lost

    // ---- Recounts ----
    void validateDollCount();  // called at the game's start; recounts nothing at present
    bool wereDollsRecounted = false, wereTicketsRestored = false;  // the player is still to be told
    std::string popRecountNotice();  // the text that tells the player of a recount, once; "": none

private:
    template <class Give> bool exchange(int eventId, int price, const std::string& itemName, Give give);
};
