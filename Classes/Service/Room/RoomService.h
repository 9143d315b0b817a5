#pragma once
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PresentEntity.h"
#include "DataModel/Room/VisitCharaHistoryDTO.h"
#include "Service/Room/RoomItems.h"
#include "Service/Room/VisitPlan.h"
#include <set>

struct RoomDTO;

// The player's rooms, the furniture, wallpapers and posters in them, and their visitors. A visit costs the player
// money, and makes the visitor fonder of the player.
class RoomService : public RoomItems {
public:
    bool init() override;

    // ---- Visits ----
    void updateVisitPlan();  // ends the visits whose time is over, and plans new ones; does nothing during the tutorial
    void updateVisitPlan(std::int64_t now);  // for tests: does the same at the time `now`
    void updateTutorialVisitPlan();          // makes a visitor come at once, for the tutorial
    std::vector<VisitCharaDTO> getVisitCharaDtoList(int furniturePieceId) const;  // lists all who can visit the piece
    bool hasVisitCharaInStay(int roomId) const;  // whether the room has a visitor whom the player has not seen yet
    void updateVisitCharaNotifiedIfIsStay(int roomId);  // stores that the player has seen the room's visitors
    void addPlayerClothesIfInStay(int roomId);          // gives the player the clothes that the visitors wear
    // Returns the times when visitors will arrive in clothes that the player does not own. The phone then notifies the
    // player, even if the game is closed.
    std::vector<std::int64_t> getLocalPushNewCharaInfo(std::int64_t now) const;
    // Returns when each sub character will arrive, for notifications on the phone. The keys are the names of the sub
    // characters.
    std::map<std::string, std::int64_t> getLocalPushSubCharaInfo(std::int64_t now) const;
    // Between start and stop, GameEvent::charaCameToRoom is sent with `true` when there is a visitor whom the player
    // has not seen yet, and with `false` when there is no such visitor any more.
    void startMonitoringVisitChara();  // watches for new visitors in all rooms
    void stopMonitoringVisitChara();
    void startMonitoringOtherRoomVisitChara();  // watches for new visitors in all rooms but the current one
    void stopMonitoringOtherRoomVisitChara();

    // ---- Visitors ----
    // Whether this visit still goes on.
    bool isStillHere(const VisitCharaDTO& visit) { return _plan.findSlotOfVisit(visit) != nullptr; }
    void addLoveRateByStroke(const VisitCharaDTO& visit);  // makes a visitor love the player more, after being stroked
    // Each present is given only once, when the character loves the player enough.
    std::vector<PresentEntity> getGivePresentList(int charaId) const;  // the presents that the character would give now
    // A visitor who has presents for the player.
    struct Giver {
        VisitCharaDTO visit;
        std::vector<PresentEntity> presents;
    };
    std::vector<Giver> getVisitorsWithPresents(int roomId) const;  // the visitors of this room who have presents
    void saveRecievedPresent(const PresentEntity& present);        // stores that the player has received the present
    void kickOutChara(const VisitCharaDTO& visit);      // sends the visitor away, and all who came together with them
    std::string getKickOutVoice(int subCharaId) const;  // the sound file of what this sub character says when sent away
    std::int64_t kickOutSubChara(const VisitCharaDTO& visit);  // sends a sub character away; returns the reward
    bool hasVisitCharaHistoryList(int roomId) const;           // whether the player has yet to be told of past visits
    // Returns the past visits of which the player has not been told yet, and deletes them.
    std::vector<VisitCharaHistoryDTO> getVisitCharaHistoryList(int roomId);

    // ---- Rooms ----
    std::vector<RoomDTO> getRoomSelectInfoList() const;          // all rooms, for the list of rooms
    std::optional<RoomDTO> getRoomSelectInfo(int roomId) const;  // nullopt for an unknown id
    void enterRoom(int roomId);                                  // makes this the current room
    bool recordRoomListVisit();  // stores the visit to the room list; true: it was the first, so show a guide
    void changeRoomName(int roomId, const std::string& name);
    bool isRoomLocked(int roomId) const;            // whether the player has closed the room for visitors
    void lockRoom(int roomId);                      // sends the room's visitors away, and lets no others in
    void unlockRoom(int roomId);                    // lets visitors in again
    BgEntity getCurrentBgEntity(int roomId) const;  // the room's wallpaper

    // ---- Placing ----
    enum class PosterPosType { First, Second };
    static constexpr int defaultWallpaper = 1;  // the player owns a copy for each room
    // If all copies of the wallpaper or poster hang on walls already, changeBg() and putPoster() take a copy off its
    // wall. `isFromOtherSide`: the player has moved the poster within the room.
    void changeBg(int roomId, int bgId);                                                 // puts a wallpaper up
    void putPoster(int roomId, int posterId, PosterPosType side, bool isFromOtherSide);  // hangs a poster up
    void popPoster(int roomId, PosterPosType side);  // takes the poster off the wall
    // Returns the poster that hangs on this side of the wall, if there is one.
    std::optional<PosterEntity> getHungPoster(int roomId, PosterPosType side) const;
    void ensureUnusedPosterCopy(int posterId);        // if all copies hang on walls, takes one off
    void putFurniture(PlayerFurnitureEntity& piece);  // places the piece in the room `piece.room_id`
    void popFurniture(PlayerFurnitureEntity& piece);  // removes the piece from its room
    void removeAllMakeOverItems(int roomId);  // removes furniture and posters from the room, but not the wallpaper
    // Returns the piece of this furniture that the player is going to place: an unused piece, else a piece in the
    // current room, else a piece in another room. The id is 0 when the player owns no piece.
    PlayerFurnitureEntity getRoomStartWithDeployModeTarget(const MakeOverItemDTO& item) const;

    // ---- For the debug menu: a simulation of visits. All times are in seconds ----
    struct TestVisitPlanResult {
        VisitCharaDTO visit;
        std::string furnitureName;
        std::map<std::int64_t, std::int64_t> visits;  // the time of departure, by the time of arrival
        std::map<int, int> noVisitReasons;            // how often each reason (NoVisitReason) prevented a visit
        // The attempts to plan a visit that were counted already, so that none is counted twice. Each is identified by
        // the slot's nextCheckAt, the time of the next attempt.
        std::set<std::int64_t> triesCounted;

        void add(const VisitCharaDTO& slot);  // notes the slot's visit, or why it has none

    private:
        void countNoVisitReason(const VisitCharaDTO& slot);
    };
    // Simulates the visits of the next `duration` seconds. `planInterval`: how often the plan is updated; 0: every
    // second. `...KickOutInterval`: how often the player sends visitors away; 0: never.
    std::vector<TestVisitPlanResult> testVisitPlan(std::int64_t duration, std::int64_t planInterval,
                                                   std::int64_t charaKickOutInterval,
                                                   std::int64_t subCharaKickOutInterval) const;

private:
    void ensureUnusedWallpaperCopy(int bgId);  // if all copies are in use, takes one out of its room
    // Takes the prices of these visits from the player's money.
    void chargeForVisits(const std::vector<PlayerVisitCharaHistoryEntity>& endedVisits);
    void chargeForVisit(PlayerVisitCharaHistoryEntity visit);  // also adds the love that the visit has brought
    void saveHistory();                                        // stores the latest past visits of each room
    void savePlayerVisitCharaInfo();                           // stores the plan of visits
    void savePlayerRoomInfo();                                 // stores the rooms and the plan of visits
    bool hasNewVisitor(bool ignoresCurrentRoom) const;  // whether there is a visitor whom the player has not seen yet
    void watchForVisitors(const char* timerName, bool ignoresCurrentRoom);  // sends charaCameToRoom for new visitors

    void endVisitsAndSaveRooms(const std::vector<int>& pieceIds) override;

    static constexpr std::size_t longestHistory = 100;  // how many past visits to a room are kept

    VisitPlan _plan;
    PlayerTableCache<PlayerVisitCharaHistoryEntity> _history;  // the past visits that the player has not been told of
};
