#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"
#include "DataModel/Room/VisitCharaDTO.h"

class Seats;
struct PlayerRoomEntity;

// The plan of visits to the player's rooms: by whom, when, and for how long. Each piece of furniture that is placed in
// a room attracts certain visitors, and has a slot for each of them. Visits cost the player money, and are planned
// ahead as long as it suffices. This class changes nothing but the plan, so a copy can be used for a simulation.
class VisitPlan {
public:
    using Rooms = PlayerTableCache<PlayerRoomEntity>;

    // ---- Slots: each has the present or next visit of one visitor ----
    const std::vector<VisitCharaDTO>& getVisits() const { return _visits; }
    VisitCharaDTO* find(int pieceId, int visitCharaId);   // the slot of a visitor at a piece of furniture
    void addPiece(const PlayerFurnitureEntity& piece);    // a piece that moves from another room keeps its visitors
    void removePieces(const std::vector<int>& pieceIds);  // their visitors leave
    void restore(const std::vector<PlayerVisitCharaEntity>& storedRows);  // after addPiece() for all placed pieces
    std::vector<PlayerVisitCharaEntity> getRows();                        // for storing; gives new slots their ids

    // ---- Planning ----
    // Returns a bill for each visit that has ended, with its price and the love that it has brought.
    std::vector<PlayerVisitCharaHistoryEntity> checkOutOverStayer(std::int64_t now, Rooms& rooms);  // ends visits
    // All new visits together cost at most `money`.
    bool update(std::int64_t now, Rooms& rooms, std::int64_t money);  // plans new visits; false: nothing has changed
    void planTutorialVisit(std::int64_t now, const Rooms& rooms);     // a visitor, or a set of them, arrives at once

    // ---- Visitors ----
    // `shown` is a copy of a visit, which a screen shows. The visit may have ended since. Then these functions return
    // null and false, even if the next visit of the same visitor is already planned.
    VisitCharaDTO* findShownVisit(const VisitCharaDTO& shown);    // null: this visit has ended
    bool sendAway(const VisitCharaDTO& shown, std::int64_t now);  // and the other visitors of the same set
    void clearRoom(int roomId);                                   // cancels all visits to the room
    void clear();                                                 // cancels all visits
    void setNotified(int roomId, std::int64_t now);               // the player has seen the visitors in this room

private:
    void addSlots(const PlayerFurnitureEntity& piece);                   // for a piece that was placed in a room
    void moveSlots(const PlayerFurnitureEntity& piece);                  // for a piece that was moved to another room
    std::vector<VisitCharaDTO*> getMembersOfSet(VisitCharaDTO& visit);   // the visitors who come together
    bool isOccupied(const VisitCharaDTO& slot, std::int64_t now) const;  // whether the furniture is full
    Seats getFreeSeats(const VisitCharaDTO& slot, std::int64_t now) const;             // of the same furniture
    std::int64_t calculateAvailableMoney(std::int64_t money, std::int64_t now) const;  // for new visits
    bool isSubCharaDue(const PlayerRoomEntity& room, std::int64_t now) const;          // whether one may come again
    VisitCharaDTO* drawSubCharaSlot(int roomId, std::int64_t now);                     // null: no uninvited guest comes
    bool updateSubCharaVisitPlan(PlayerRoomEntity& room, std::int64_t now);            // for an uninvited guest
    bool updateCharaVisitPlan(std::int64_t now, const Rooms& rooms);                   // for the six characters
    bool tryToPlanVisit(VisitCharaDTO& visit, std::int64_t now);                       // false: nothing has changed
    const VisitCharaDTO* findSetLeader(const VisitCharaDTO& visit);  // its times count for the whole set; null: missing
    UnVisitFactor planVisit(const std::vector<VisitCharaDTO*>& members, const VisitCharaDTO& leader, std::int64_t now);
    UnVisitFactor planStay(std::vector<VisitCharaDTO*> members, std::int64_t now, std::int64_t wait,
                           std::int64_t minutes);

    std::vector<VisitCharaDTO> _visits;
    int _lastId = 0;
    std::int64_t _availableMoney = 0;  // the player's money, less the price of all planned visits
};
