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
    VisitCharaDTO* find(int pieceId, int visitCharaId);
    // A piece that comes from another room keeps its slots and visits.
    void addOrMoveSlots(const PlayerFurnitureEntity& piece);  // gives the furniture a slot for each visitor it attracts
    void removeSlots(const std::vector<int>& pieceIds);       // also ends the visits to this furniture
    // Call this after addOrMoveSlots() for all placed pieces.
    void restore(const std::vector<PlayerVisitCharaEntity>& storedRows);
    std::vector<PlayerVisitCharaEntity> makeRows();  // for the save; also gives new slots their ids

    // ---- Planning ----
    // Ends the visits whose time is over, and returns them, each with its price and the love that it has brought.
    std::vector<PlayerVisitCharaHistoryEntity> checkOutOverStayer(std::int64_t now, Rooms& rooms);
    // Plans only as many visits as the player can pay for with `money`.
    bool update(std::int64_t now, Rooms& rooms, std::int64_t money);  // false: nothing has changed
    // Makes one visitor, or a group that comes together, arrive now, even if the player cannot afford the visit.
    void startTutorialVisit(std::int64_t now, const Rooms& rooms);

    // ---- Visitors ----
    // Screens have copies of the visits that they show. These two functions look for such a visit in the plan. If it
    // has ended since, they return null and false, even if the same visitor is already expected again.
    VisitCharaDTO* findSlotOfVisit(const VisitCharaDTO& visit);
    // Also ends the visits of all characters who came together with this visitor.
    bool sendAway(const VisitCharaDTO& visit, std::int64_t now);
    void cancelVisitsTo(int roomId);
    void cancelAllVisits();
    void markVisitorsSeen(int roomId, std::int64_t now);

private:
    // Characters who visit a piece of furniture together or not at all. A character who comes alone is a group of one.
    struct Group {
        std::vector<VisitCharaDTO*> members;
        // The member whose odds and times count for the whole group; null if the furniture has no slot for this member.
        const VisitCharaDTO* leader = nullptr;
    };
    struct Stay {
        std::int64_t visitAt, leaveAt;
    };

    void addSlots(const PlayerFurnitureEntity& piece);
    void moveSlots(const PlayerFurnitureEntity& piece);
    Group findGroup(VisitCharaDTO& slot);
    // Whether the furniture takes only one visitor (or one set of visitors) at a time, and has a visitor already.
    bool isFurnitureTaken(const VisitCharaDTO& slot, std::int64_t now) const;
    Seats getFreeSeats(const VisitCharaDTO& slot, std::int64_t now) const;

    void cancelVisitsTooFarAhead(std::int64_t now);
    std::int64_t calculateAvailableMoney(std::int64_t money, std::int64_t now) const;

    // ---- Sub characters, who come uninvited and take money ----
    bool canSubCharaCome(const PlayerRoomEntity& room, std::int64_t now) const;
    VisitCharaDTO* pickSlotForSubChara(int roomId, std::int64_t now);
    void updateSubCharaVisitPlan(PlayerRoomEntity& room, std::int64_t now);
    bool planSubCharaVisit(VisitCharaDTO& slot, const SubCharaEntity& subChara, std::int64_t now);  // false: no seat
    void pauseSubCharas(PlayerRoomEntity& room, std::int64_t now);

    // ---- The party's characters ----
    void updateCharaVisitPlan(std::int64_t now, const Rooms& rooms);
    void tryToPlanVisit(VisitCharaDTO& slot, std::int64_t now);  // plans a visit, or notes why there is none
    // Both plan a visit of the whole group, and return None or, if the visit is impossible, the reason.
    NoVisitReason planVisit(const Group& group, std::int64_t now);  // chooses the times at random
    NoVisitReason planStay(std::vector<VisitCharaDTO*> members, Stay stay, std::int64_t now);
    void planCharaVisit(VisitCharaDTO& slot, Stay stay, int seat);
    // Notes why there is no visit, and when to try again.
    void postponeVisits(const std::vector<VisitCharaDTO*>& members, NoVisitReason reason, std::int64_t now);

    std::vector<VisitCharaDTO> _slots;  // also those without a planned visit
    int _lastId = 0;                    // the highest id that a slot has in the save
    std::int64_t _availableMoney = 0;   // the player's money, minus the price of all planned visits
    bool _isChanged = false;            // whether the plan has to be saved after update()
};
