#pragma once
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventExchangeClothesDTO.h"
#include "DataModel/Event/EventExchangeItemDTO.h"
#include "DataModel/Event/ReceiptInfoEntity.h"
#include <optional>
#include <string>
#include <vector>

// The exchange for doll tickets. A rank in an event's ranking gives the player tickets, which buy clothes and dolls
// once the event is over. A "receipt" is the period in which an event's tickets can be received and spent.
class DollExchange {
public:
    // ---- Offers ----
    std::vector<EventBaseEntity> getEventInfoOnExchange() const;  // the events whose prizes it offers, the latest first
    std::optional<ReceiptInfoEntity> getReceiptInfo(int eventId) const;  // the event's exchange period
    std::vector<ReceiptInfoEntity> getOpenReceipts() const;              // the exchange periods that are open now
    std::string getDollExchangeLimitTerm(int eventId) const;  // when the exchange ends, as a text; "": it has no end
    // How many days the exchange stays open after the event's last day; nullopt when that cannot be told.
    std::optional<std::int64_t> getDollExchangeDays(int eventId) const;
    std::vector<EventExchangeClothesDTO> getEventExchangeClothesList(int eventId) const;  // the clothes on offer
    std::vector<EventExchangeItemDTO> getEventExchangeFurnitureList(int eventId) const;   // the dolls on offer

    // ---- Exchanging. Returns false when the tickets are too few, or the player has the clothes already ----
    enum class DollSize { Large, Small };
    bool exchangeClothes(const EventExchangeClothesDTO& offer);           // buys clothes for doll tickets
    bool exchangeDoll(const EventExchangeItemDTO& offer, DollSize size);  // buys a doll for doll tickets

    // ---- Tickets ----
    // Gives the player tickets. `compensation`: how many of them replace tickets that were lost.
    void addDollTickets(int eventId, int tickets, int compensation);
    void recoverDollTicketIfNeeded(int eventId);  // restores tickets that older versions lost

    // ---- Recounts ----
    void validateDollCount();  // called at the game's start; at present, there is nothing to recount
    bool wereDollsRecounted = false, wereTicketsRestored = false;  // whether the player has yet to be told
    std::string popRecountNotice();  // tells the player of a recount, only once; "": there was none

private:
    template <class Give> bool exchange(int eventId, int price, const std::string& itemName, Give give);
};
