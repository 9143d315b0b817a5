#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"
#include "DataModel/Room/VisitCharaDTO.h"

class Seats;
struct PlayerRoomEntity;
struct SubCharaEntity;

// The visits to the player's rooms: by whom, when, and for how long. Each placed piece of furniture attracts certain
// visitors, and has a slot for each. Sub characters come uninvited, in any free slot. Visits are planned as long as the
// player's money suffices, but this class takes no money: a copy can be used for a simulation.
class VisitPlan {
public:
    using Rooms = PlayerTableCache<PlayerRoomEntity>;

    // ---- Slots: each has the present or next visit of one visitor ----
    const std::vector<VisitCharaDTO>& getSlots() const { return _slots; }
    VisitCharaDTO* find(int pieceId, int visitCharaId);
    // A piece that comes from another room keeps its slots and visits.
    void addOrMoveSlots(const PlayerFurnitureEntity& piece);  // one for each visitor whom the furniture attracts
    void removeSlots(const std::vector<int>& pieceIds);       // also ends the visits
    // Call this after addOrMoveSlots() for all placed pieces.
    void restore(const std::vector<PlayerVisitCharaEntity>& storedRows);
    std::vector<PlayerVisitCharaEntity> makeRows();  // for the save; also gives new slots their ids

    // ---- Planning ----
    // Returns the ended visits, with their price and love.
    std::vector<PlayerVisitCharaHistoryEntity> checkOutOverStayer(std::int64_t now, Rooms& rooms);
    // Plans as many visits as `money` can pay.
    bool update(std::int64_t now, Rooms& rooms, std::int64_t money);  // false: nothing has changed
    // A visitor or group comes at once, even if the player cannot afford it.
    void startTutorialVisit(std::int64_t now, const Rooms& rooms);

    // ---- Visitors ----
    // Screens have copies of visits. If such a visit has ended, findSlotOfVisit() returns null, and sendAway() false,
    // even if the same visitor is already expected again.
    VisitCharaDTO* findSlotOfVisit(const VisitCharaDTO& visit);
    // Also sends away those who came together with this visitor.
    bool sendAway(const VisitCharaDTO& visit, std::int64_t now);
    void cancelVisitsTo(int roomId);
    void cancelAllVisits();
    void markVisitorsSeen(int roomId, std::int64_t now);

private:
    // Characters who come together or not at all, or a single one.
    struct Group {
        std::vector<VisitCharaDTO*> members;
        // Whose odds and times count for all; null if the furniture has no slot for the leader.
        const VisitCharaDTO* leader = nullptr;
    };
    struct Stay {
        std::int64_t visitAt, leaveAt;
    };

    void addSlots(const PlayerFurnitureEntity& piece);
    void moveSlots(const PlayerFurnitureEntity& piece);
    Group findGroup(VisitCharaDTO& slot);
    // Whether the furniture takes only one visitor, or one set of visitors, at a time, and already has one.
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
    // The next two functions return None if they have planned the visit.
    NoVisitReason planVisit(const Group& group, std::int64_t now);  // at a random time
    NoVisitReason planStay(std::vector<VisitCharaDTO*> members, Stay stay, std::int64_t now);
    void planCharaVisit(VisitCharaDTO& slot, Stay stay, int seat);
    void postponeVisits(const std::vector<VisitCharaDTO*>& members, NoVisitReason reason, std::int64_t now);

    std::vector<VisitCharaDTO> _slots;  // also those without a planned visit
    int _lastId = 0;                    // the highest id that a slot has had
    std::int64_t _availableMoney = 0;   // what remains after all planned visits
    bool _isChanged = false;            // whether update() has changed the plan
};
