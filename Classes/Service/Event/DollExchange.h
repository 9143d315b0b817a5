#pragma once
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventExchangeClothesDTO.h"
#include "DataModel/Event/EventExchangeItemDTO.h"
#include "DataModel/Event/ReceiptInfoEntity.h"
#include <optional>
#include <string>
#include <vector>

// The exchange for doll tickets. A rank in an event's ranking gives the player tickets, which buy clothes and dolls
// once the event is over. Dolls are furniture for the rooms, in two sizes.
class DollExchange {
public:
    // ---- Offers ----
    std::vector<EventBaseEntity> getEventInfoOnExchange() const;  // the events that the exchange lists, latest first
    std::optional<ExchangePeriod> getExchangePeriod(int eventId) const;  // nullopt: the event has no exchange
    std::vector<ExchangePeriod> getOpenExchangePeriods() const;
    std::string getDollExchangeLimitTerm(int eventId) const;  // the end of the exchange as a text; "": no end
    // How many days the exchange stays open after the event's last day; nullopt when this number is unknown.
    std::optional<std::int64_t> getExchangeDaysAfterEvent(int eventId) const;
    std::vector<EventExchangeClothesDTO> getEventExchangeClothesList(int eventId) const;  // the clothes on offer
    std::vector<EventExchangeItemDTO> getEventExchangeFurnitureList(int eventId) const;   // the dolls on offer

    // ---- Buying with tickets. Returns false when the tickets are too few, or the player has the clothes already ----
    enum class DollSize { Large, Small };
    bool buyClothes(const EventExchangeClothesDTO& offer);
    bool buyDoll(const EventExchangeItemDTO& offer, DollSize size);

    // ---- Tickets ----
    // `replacements`: how many of these tickets replace lost tickets.
    void addDollTickets(int eventId, int tickets, int replacements);
    void recoverDollTicketIfNeeded(int eventId);  // restores tickets that older versions lost

    // ---- Recounts ----
    void validateDollCount();  // only dispatches GameEvent::dollTicketsChecked, for which the game's start waits
    // Whether popRecountNotice() still has to tell the player of recounted dolls, or of restored tickets.
    bool wereDollsRecounted = false, wereTicketsRestored = false;
    std::string popRecountNotice();  // returns the text that tells the player of a recount, once; "": there is none

private:
    // Pays the price in doll tickets, and calls `give`, which has to grant the item; false: the player has too few.
    template <class Give> bool buy(int eventId, int price, const std::string& itemName, Give give);
};
