#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"
#include "DataModel/Room/VisitCharaDTO.h"

class Seats;
struct PlayerRoomEntity;
struct SubCharaEntity;

// The plan of visits to the player's rooms: by whom, when, and for how long. Each piece of furniture that is placed in
// a room attracts certain visitors, and has a slot for each of them. Sub characters come uninvited, in any free slot.
// Visits cost the player money, and are planned only as long as the money suffices. This class changes only the plan
// and the `rooms` that it is given, and takes no money. So a copy can be used for a simulation.
class VisitPlan {
public:
    using Rooms = PlayerTableCache<PlayerRoomEntity>;

    // ---- Slots: each has the present or next visit of one visitor ----
    const std::vector<VisitCharaDTO>& getSlots() const { return _slots; }
    VisitCharaDTO* find(int pieceId, int visitCharaId);  // the slot of this visitor at this piece of furniture
    // A piece that comes from another room keeps its slots and visits.
    void addOrMoveSlots(const PlayerFurnitureEntity& piece);  // gives the furniture a slot for each visitor it attracts
    void removeSlots(const std::vector<int>& pieceIds);       // also ends the visits to this furniture
    // Call this after addOrMoveSlots() for all placed pieces.
    void restore(const std::vector<PlayerVisitCharaEntity>& storedRows);  // restores the visits that were saved
    std::vector<PlayerVisitCharaEntity> makeRows();  // makes rows for the save, and gives new slots their ids

    // ---- Planning ----
    // Ends the visits whose time is over, and returns them, each with its price and the love that it has brought.
    std::vector<PlayerVisitCharaHistoryEntity> checkOutOverStayer(std::int64_t now, Rooms& rooms);
    // Plans only as many visits as the player can pay for with `money`.
    bool update(std::int64_t now, Rooms& rooms, std::int64_t money);  // plans new visits; false: nothing has changed
    // Makes one visitor, or a group that comes together, arrive now.
    void startTutorialVisit(std::int64_t now, const Rooms& rooms);

    // ---- Visitors ----
    // Screens have copies of the visits that they show. These two functions look for such a visit in the plan. If it
    // has ended since, they return null and false, even if the same visitor is already expected again.
    VisitCharaDTO* findSlotOfVisit(const VisitCharaDTO& visit);
    // Ends this visit, and the visits of all characters who came together with this visitor.
    bool sendAway(const VisitCharaDTO& visit, std::int64_t now);
    void cancelVisitsTo(int roomId);
    void cancelAllVisits();
    void markVisitorsSeen(int roomId, std::int64_t now);  // notes that the player has seen the visitors in this room

private:
    // Characters who visit a piece of furniture together. A character who comes alone is a group of one.
    struct Group {
        std::vector<VisitCharaDTO*> members;
        // The member whose odds and times count for the whole group; null if the furniture has no slot for this member.
        const VisitCharaDTO* leader = nullptr;
    };
    // When visitors arrive and leave.
    struct Stay {
        std::int64_t visitAt, leaveAt;
    };

    void addSlots(const PlayerFurnitureEntity& piece);   // adds a slot for each visitor whom the placed piece attracts
    void moveSlots(const PlayerFurnitureEntity& piece);  // moves the furniture's slots to its new room
    Group findGroup(VisitCharaDTO& slot);                // finds who comes together with this slot's character
    // Whether the furniture takes only one visitor (or one set of visitors) at a time, and has a visitor already.
    bool isFurnitureTaken(const VisitCharaDTO& slot, std::int64_t now) const;
    Seats getFreeSeats(const VisitCharaDTO& slot, std::int64_t now) const;  // the free seats of the slot's furniture

    void cancelVisitsTooFarAhead(std::int64_t now);  // cancels visits that were planned while the clock was wrong
    // The money that is left for new visits.
    std::int64_t calculateAvailableMoney(std::int64_t money, std::int64_t now) const;

    // ---- Sub characters, who come uninvited and take money ----
    bool canSubCharaCome(const PlayerRoomEntity& room, std::int64_t now) const;  // false: too early, or one is here
    // Chooses a free slot for a sub character; null: none comes.
    VisitCharaDTO* pickSlotForSubChara(int roomId, std::int64_t now);
    void updateSubCharaVisitPlan(PlayerRoomEntity& room, std::int64_t now);  // plans the visit of a sub character
    bool planSubCharaVisit(VisitCharaDTO& slot, const SubCharaEntity& subChara, std::int64_t now);  // false: no seat
    void pauseSubCharas(PlayerRoomEntity& room, std::int64_t now);  // keeps sub characters away for a while

    // ---- The party's characters ----
    void updateCharaVisitPlan(std::int64_t now, const Rooms& rooms);  // plans the next visits of all characters
    void tryToPlanVisit(VisitCharaDTO& slot, std::int64_t now);       // plans a visit, or notes why there is none
    // These two functions plan a visit of the whole group. They return None or, if the visit is impossible, the reason.
    NoVisitReason planVisit(const Group& group, std::int64_t now);  // chooses the times at random
    NoVisitReason planStay(std::vector<VisitCharaDTO*> members, Stay stay, std::int64_t now);
    // Fills in `slot`, and sets aside the money that the player will pay for the visit.
    void planCharaVisit(VisitCharaDTO& slot, Stay stay, int seat);
    // Notes the reason why there is no visit, and when to try again.
    void postponeVisits(const std::vector<VisitCharaDTO*>& members, NoVisitReason reason, std::int64_t now);

    std::vector<VisitCharaDTO> _slots;  // all slots, also those without a planned visit
    int _lastId = 0;                    // the highest id that a slot has in the save
    std::int64_t _availableMoney = 0;   // the player's money, minus the price of all planned visits
    bool _isChanged = false;            // whether update() has changed anything, so that the plan has to be saved
};
