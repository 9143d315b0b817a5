#pragma once
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PresentEntity.h"
#include "DataModel/Room/VisitCharaHistoryDTO.h"
#include "Service/Room/RoomItems.h"
#include "Service/Room/VisitPlan.h"
#include <set>

struct RoomDTO;

// Visits cost money, and make the visitors fonder of the player.
class RoomService : public RoomItems {
public:
    bool init() override;

    // ---- Visits ----
    void updateVisitPlan();                  // ends and plans visits, except during the tutorial
    void updateVisitPlan(std::int64_t now);  // for tests
    void updateTutorialVisitPlan();          // makes a visitor come at once
    std::vector<VisitCharaDTO> getVisitCharaDtoList(int furniturePieceId) const;  // all who can visit the piece
    bool hasVisitCharaInStay(int roomId) const;                                   // whom the player has not seen yet
    void updateVisitCharaNotifiedIfIsStay(int roomId);                            // the player has seen the visitors
    void addPlayerClothesIfInStay(int roomId);                                    // the clothes that the visitors wear
    // When visitors will bring new clothes, for notifications on the phone.
    std::vector<std::int64_t> getLocalPushNewCharaInfo(std::int64_t now) const;
    // When sub characters will arrive, by their names.
    std::map<std::string, std::int64_t> getLocalPushSubCharaInfo(std::int64_t now) const;
    // From start to stop, GameEvent::charaCameToRoom is sent with true when there are visitors whom the player has not
    // seen, and with false when there are none any more.
    void startMonitoringVisitChara();  // in all rooms
    void stopMonitoringVisitChara();
    void startMonitoringOtherRoomVisitChara();
    void stopMonitoringOtherRoomVisitChara();

    // ---- Visitors ----
    bool isStillHere(const VisitCharaDTO& visit) { return _plan.findSlotOfVisit(visit) != nullptr; }
    void addLoveRateByStroke(const VisitCharaDTO& visit);
    // Each present is given only once, when the character loves the player enough.
    std::vector<PresentEntity> getGivePresentList(int charaId) const;
    struct Giver {
        VisitCharaDTO visit;
        std::vector<PresentEntity> presents;
    };
    std::vector<Giver> getVisitorsWithPresents(int roomId) const;
    void saveRecievedPresent(const PresentEntity& present);
    void kickOutChara(const VisitCharaDTO& visit);             // also those who came together with the visitor
    std::string getKickOutVoice(int subCharaId) const;         // a sound file
    std::int64_t kickOutSubChara(const VisitCharaDTO& visit);  // returns the reward, in yen
    bool hasVisitCharaHistoryList(int roomId) const;           // past visits of which the player has not been told
    // Deletes the visits that it returns.
    std::vector<VisitCharaHistoryDTO> getVisitCharaHistoryList(int roomId);

    // ---- Rooms ----
    std::vector<RoomDTO> getRoomSelectInfoList() const;
    std::optional<RoomDTO> getRoomSelectInfo(int roomId) const;
    void enterRoom(int roomId);
    bool recordRoomListVisit();  // true: it was the first, so show a guide
    void changeRoomName(int roomId, const std::string& name);
    bool isRoomLocked(int roomId) const;
    void lockRoom(int roomId);  // sends visitors away, and lets none in
    void unlockRoom(int roomId);
    BgEntity getCurrentBgEntity(int roomId) const;

    // ---- Placing ----
    enum class PosterPosType { First, Second };
    static constexpr int defaultWallpaper = 1;  // the player owns a copy for each room
    // If all copies hang on walls, changeBg() and putPoster() take one off. `isFromOtherSide`: the poster moves here
    // from the other side of the same wall.
    void changeBg(int roomId, int bgId);
    void putPoster(int roomId, int posterId, PosterPosType side, bool isFromOtherSide);
    void popPoster(int roomId, PosterPosType side);
    std::optional<PosterEntity> getHungPoster(int roomId, PosterPosType side) const;
    void ensureUnusedPosterCopy(int posterId);        // if all copies hang on walls, takes one off
    void putFurniture(PlayerFurnitureEntity& piece);  // into the room `piece.room_id`
    void popFurniture(PlayerFurnitureEntity& piece);
    void removeAllMakeOverItems(int roomId);  // but not the wallpaper
    // The piece to place: an unused one, else one in the current room, else one in another. The id is 0 if there is
    // none.
    PlayerFurnitureEntity getRoomStartWithDeployModeTarget(const MakeOverItemDTO& item) const;

    // ---- For the debug menu: a simulation of visits. All times are in seconds ----
    struct TestVisitPlanResult {
        VisitCharaDTO visit;
        std::string furnitureName;
        std::map<std::int64_t, std::int64_t> visits;  // times of departure, by time of arrival
        std::map<int, int> noVisitReasons;            // how often, by NoVisitReason
        // add() sees the same attempt to plan a visit many times, but must count it once. It recognises an attempt by
        // the time of the next one, VisitCharaDTO::nextCheckAt.
        std::set<std::int64_t> triesCounted;

        void add(const VisitCharaDTO& slot);

    private:
        void countNoVisitReason(const VisitCharaDTO& slot);
    };
    // `planInterval`: how often the plan is updated; 0: every second. `...KickOutInterval`: how often the player sends
    // visitors away; 0: never.
    std::vector<TestVisitPlanResult> testVisitPlan(std::int64_t duration, std::int64_t planInterval,
                                                   std::int64_t charaKickOutInterval,
                                                   std::int64_t subCharaKickOutInterval) const;

private:
    void ensureUnusedWallpaperCopy(int bgId);
    void chargeForVisits(const std::vector<PlayerVisitCharaHistoryEntity>& endedVisits);
    void chargeForVisit(PlayerVisitCharaHistoryEntity visit);
    void saveHistory();
    void savePlayerVisitCharaInfo();  // the plan of visits
    void savePlayerRoomInfo();        // the rooms and the plan of visits
    bool hasNewVisitor(bool ignoresCurrentRoom) const;
    void watchForVisitors(const char* timerName, bool ignoresCurrentRoom);

    void endVisitsAndSaveRooms(const std::vector<int>& pieceIds) override;

    static constexpr std::size_t longestHistory = 100;  // of past visits to a room

    VisitPlan _plan;
    PlayerTableCache<PlayerVisitCharaHistoryEntity> _history;  // visits of which the player has not been told
};
