#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"
#include "DataModel/Room/VisitCharaDTO.h"

class Seats;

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

    // ---- Planning ----
    // Ends the visits that are over. Returns what each costs, and the love that it brings.
    std::vector<PlayerVisitCharaHistoryEntity> checkOutOverStayer(long now, Rooms& owned);
    // Plans new visits for that money. Returns whether anything has changed.
    bool update(long now, Rooms& owned, std::int64_t money);
    void planTutorialVisit(long now, const Rooms& owned);  // somebody comes at once

    // ---- Visitors ----
    // A screen may still show a visitor whose stay is over, and whose next stay is already planned. So these take what
    // it shows, and find nobody then.
    VisitCharaDTO* findStay(const VisitCharaDTO& shown);
    bool sendAway(const VisitCharaDTO& shown);  // with the rest of her set
    void clearRoom(int roomId);
    void setNotified(int roomId, long now);  // the player has seen who is there
    void clear();

private:
    std::vector<VisitCharaDTO*> getParty(VisitCharaDTO& visit);
    bool isOccupied(int pieceId, long now) const;
    Seats getFreeSeats(const VisitCharaDTO& visit, long now) const;
    std::int64_t calculateAvailableMoney(std::int64_t money, long now) const;
    bool updateSubCharaVisitPlan(PlayerRoomEntity& room, long now);
    bool updateCharaVisitPlan(long now, const Rooms& owned);
    const VisitCharaDTO* findLead(const VisitCharaDTO& visit, long now);
    UnVisitFactor planVisit(const std::vector<VisitCharaDTO*>& party, const VisitCharaDTO& lead, long now);
    UnVisitFactor planStay(const std::vector<VisitCharaDTO*>& party, long now, long wait, long minutes);

    std::vector<VisitCharaDTO> _visits;
    std::int64_t _availableMoney = 0;  // what no planned visit will take
};
