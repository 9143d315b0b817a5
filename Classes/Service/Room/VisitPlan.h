#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"
#include "DataModel/Room/VisitCharaDTO.h"

class Seats;
struct PlayerRoomEntity;

// The plan of visits to the player's rooms: by whom, when, and for how long. Each piece of furniture that is placed in
// a room attracts certain visitors, and has a slot for each of them. Sub characters come uninvited, in any free slot.
// Visits cost the player money, and are planned only as long as the money suffices. This class changes only the plan
// and the `rooms` that it is given, and takes no money. So a copy can be used for a simulation.
class VisitPlan {
public:
    using Rooms = PlayerTableCache<PlayerRoomEntity>;

    // ---- Slots: each has the present or next visit of one visitor ----
    const std::vector<VisitCharaDTO>& getVisits() const { return _visits; }
    VisitCharaDTO* find(int pieceId, int visitCharaId);  // the slot of this visitor at this piece of furniture
    // A piece that comes from another room keeps its slots and visits.
    void addPiece(const PlayerFurnitureEntity& piece);    // adds a slot for each visitor whom the piece attracts
    void removePieces(const std::vector<int>& pieceIds);  // ends the visits to these pieces
    // Call this after addPiece() for all placed pieces.
    void restore(const std::vector<PlayerVisitCharaEntity>& storedRows);  // continues the visits of the save
    std::vector<PlayerVisitCharaEntity> makeRows();  // makes rows for the save, and gives new slots their ids

    // ---- Planning ----
    // Ends the visits whose time is over. Returns a bill for each ended visit: its price, and the love that the visit
    // has brought.
    std::vector<PlayerVisitCharaHistoryEntity> checkOutOverStayer(std::int64_t now, Rooms& rooms);
    // The new visits together cost at most `money`.
    bool update(std::int64_t now, Rooms& rooms, std::int64_t money);  // plans new visits; false: nothing has changed
    void planTutorialVisit(std::int64_t now, const Rooms& rooms);  // makes a visitor, or a set of them, arrive at once

    // ---- Visitors ----
    // `shown` is the copy of a visit that a screen shows. If the visit has ended since, these functions return null and
    // false, even if the next visit of the same visitor is already planned.
    VisitCharaDTO* findShownVisit(const VisitCharaDTO& shown);    // finds this visit in the plan; null: it has ended
    bool sendAway(const VisitCharaDTO& shown, std::int64_t now);  // ends this visit, and the visits of the same set
    void clearRoom(int roomId);                                   // cancels all visits to the room
    void clear();                                                 // cancels all visits
    void setNotified(int roomId, std::int64_t now);  // notes that the player has seen the visitors in this room

private:
    void addSlots(const PlayerFurnitureEntity& piece);   // adds slots for a piece that was placed in a room
    void moveSlots(const PlayerFurnitureEntity& piece);  // keeps the slots of a piece that was moved to another room
    std::vector<VisitCharaDTO*> getMembersOfSet(VisitCharaDTO& visit);  // the slots of all members of the visitor's set
    // Whether the furniture takes only one visitor (or one set of visitors) at a time, and has a visitor already.
    bool isOccupied(const VisitCharaDTO& slot, std::int64_t now) const;
    Seats getFreeSeats(const VisitCharaDTO& slot, std::int64_t now) const;  // the free seats of the slot's furniture
    // The money that is left for new visits.
    std::int64_t calculateAvailableMoney(std::int64_t money, std::int64_t now) const;
    bool isSubCharaDue(const PlayerRoomEntity& room, std::int64_t now) const;  // whether an uninvited guest may come
    VisitCharaDTO* drawSubCharaSlot(int roomId, std::int64_t now);  // picks a slot for an uninvited guest, or null
    bool updateSubCharaVisitPlan(PlayerRoomEntity& room, std::int64_t now);  // plans visits of uninvited guests
    bool updateCharaVisitPlan(std::int64_t now, const Rooms& rooms);         // plans visits of the party's characters
    bool tryToPlanVisit(VisitCharaDTO& visit, std::int64_t now);             // plans a visit; false: nothing changed
    // Returns the visitor whose times count for the whole set; null if this visitor is missing.
    const VisitCharaDTO* findSetLeader(const VisitCharaDTO& visit);
    // These two functions plan a visit of all members. They return None or, if the visit is impossible, the reason.
    UnVisitFactor planVisit(const std::vector<VisitCharaDTO*>& members, const VisitCharaDTO& leader, std::int64_t now);
    UnVisitFactor planStay(std::vector<VisitCharaDTO*> members, std::int64_t now, std::int64_t wait,
                           std::int64_t minutes);

    std::vector<VisitCharaDTO> _visits;  // all slots, also those without a planned visit
    int _lastId = 0;                     // the highest id that a slot has in the save
    std::int64_t _availableMoney = 0;    // the player's money, minus the price of all planned visits
};
