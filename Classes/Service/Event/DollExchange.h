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
    std::vector<EventBaseEntity> getEventInfoOnExchange() const;  // latest first; empty while no exchange is open
    std::optional<ExchangePeriod> getExchangePeriod(int eventId) const;
    std::vector<ExchangePeriod> getOpenExchangePeriods() const;
    std::string getDollExchangeLimitTerm(int eventId) const;                   // the end as a text; "": no end
    std::optional<std::int64_t> getExchangeDaysAfterEvent(int eventId) const;  // nullopt: unknown
    std::vector<EventExchangeClothesDTO> getEventExchangeClothesList(int eventId) const;
    std::vector<EventExchangeItemDTO> getEventExchangeFurnitureList(int eventId) const;

    // ---- Buying with tickets. Returns false when the tickets are too few, or the player has the clothes already ----
    enum class DollSize { Large, Small };
    bool buyClothes(const EventExchangeClothesDTO& offer);
    bool buyDoll(const EventExchangeItemDTO& offer, DollSize size);

    // ---- Tickets ----
    // `replacements`: how many of these tickets replace lost tickets.
    void addDollTickets(int eventId, int tickets, int replacements);
    void recoverDollTicketIfNeeded(int eventId);

    // ---- Recounts ----
    void validateDollCount();  // only dispatches GameEvent::dollTicketsChecked, for which the game's start waits
    // What popRecountNotice() still has to tell the player.
    bool wereDollsRecounted = false, wereTicketsRestored = false;
    std::string popRecountNotice();  // each text only once; "": none left

private:
    template <class Give> bool buy(int eventId, int price, const std::string& itemName, Give give);
};
