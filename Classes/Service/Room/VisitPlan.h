#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"
#include "DataModel/Room/VisitCharaDTO.h"

class Seats;
struct PlayerRoomEntity;

// Who visits the player's rooms, when, and for how long. Each placed piece of furniture offers places to some visitors,
// and visits are planned ahead as long as there is money for them. This is a plain value: it charges, grants and stores
// nothing, so a copy can try out what would happen.
class VisitPlan {
public:
    using Rooms = PlayerTableCache<PlayerRoomEntity>;

    // ---- The places for visitors ----
    const std::vector<VisitCharaDTO>& getVisits() const { return _visits; }
    VisitCharaDTO* find(int pieceId, int visitCharaId);
    void addPiece(const PlayerFurnitureEntity& piece);  // one that comes from another room keeps its visitors
    void removePieces(const std::vector<int>& pieceIds);
    void restore(const std::vector<PlayerVisitCharaEntity>& planned);
    std::vector<PlayerVisitCharaEntity> getRows();  // to be stored; each place keeps the number that it gets here

    // ---- Planning ----
    // Ends the visits that are over. Returns what each costs, and the love that it brings.
    std::vector<PlayerVisitCharaHistoryEntity> checkOutOverStayer(std::int64_t now, Rooms& owned);
    // Plans new visits for that money. Returns whether anything has changed.
    bool update(std::int64_t now, Rooms& owned, std::int64_t money);
    void planTutorialVisit(std::int64_t now, const Rooms& owned);  // somebody comes at once

    // ---- Visitors ----
    // These take the visit that a screen shows. They find nothing once it has ended, even if the same visitor's next
    // visit is already planned.
    VisitCharaDTO* findStay(const VisitCharaDTO& shown);
    bool sendAway(const VisitCharaDTO& shown, std::int64_t now);  // with the rest of her set
    void clearRoom(int roomId);
    void setNotified(int roomId, std::int64_t now);  // the player has seen who is there
    void clear();

private:
    std::vector<VisitCharaDTO*> getParty(VisitCharaDTO& visit);
    bool isOccupied(int pieceId, std::int64_t now) const;
    Seats getFreeSeats(const VisitCharaDTO& visit, std::int64_t now) const;
    std::int64_t calculateAvailableMoney(std::int64_t money, std::int64_t now) const;
    bool updateSubCharaVisitPlan(PlayerRoomEntity& room, std::int64_t now);
    bool updateCharaVisitPlan(std::int64_t now, const Rooms& owned);
    const VisitCharaDTO* findLead(const VisitCharaDTO& visit, std::int64_t now);
    UnVisitFactor planVisit(const std::vector<VisitCharaDTO*>& party, const VisitCharaDTO& lead, std::int64_t now);
    UnVisitFactor planStay(std::vector<VisitCharaDTO*> party, std::int64_t now, std::int64_t wait,
                           std::int64_t minutes);

    std::vector<VisitCharaDTO> _visits;
    int _lastId = 0;
    std::int64_t _availableMoney = 0;  // what no planned visit will take
};
