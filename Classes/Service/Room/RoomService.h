#pragma once
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PresentEntity.h"
#include "DataModel/Room/VisitCharaHistoryDTO.h"
#include "Service/Room/RoomItems.h"
#include "Service/Room/VisitPlan.h"
#include <set>

struct RoomDTO;

// The player's rooms, what stands and hangs in them, and who comes to visit: a visitor costs money and brings love.
class RoomService : public RoomItems {
public:
    bool init() override;

    // ---- Visits ----
    void updateVisitPlan();  // ends past visits and plans new ones; not during the tutorial
    void updateVisitPlan(std::int64_t now);
    void updateTutorialVisitPlan();  // makes a visitor come at once
    std::vector<VisitCharaDTO> getVisitCharaDtoList(int pieceId) const;
    bool hasVisitCharaInStay(int roomId) const;  // a visitor that the player has not seen yet
    void updateVisitCharaNotifiedIfIsStay(int roomId);
    void addPlayerClothesIfInStay(int roomId);  // gives the player the clothes that the visitors wear
    // For notifications: the arrival times of visitors in clothes that the player lacks, and those of sub characters,
    // by name.
    std::vector<std::int64_t> getLocalPushNewCharaInfo(std::int64_t now) const;
    std::map<std::string, std::int64_t> getLocalPushSubCharaInfo(std::int64_t now) const;
    // Between start and stop, GameEvent::charaCameToRoom tells whether any visitor is in a room whom the player has not
    // seen yet. The second pair ignores the current room.
    void startMonitoringVisitChara();
    void stopMonitoringVisitChara();
    void startMonitoringOtherRoomVisitChara();
    void stopMonitoringOtherRoomVisitChara();

    // ---- Visitors ----
    bool isStillHere(const VisitCharaDTO& shown) { return _plan.findStay(shown); }
    void addLoveRateByStroke(const VisitCharaDTO& visit);
    std::vector<PresentEntity> getGivePresentList(int charaId) const;  // the presents that she would hand over now
    struct Giver {                                                     // a visitor who has brought presents
        VisitCharaDTO visit;
        std::vector<PresentEntity> presents;
    };
    std::vector<Giver> getGivePresentListOfRoom(int roomId) const;
    void saveRecievedPresent(const PresentEntity& present);
    void kickOutChara(const VisitCharaDTO& visit);  // also sends away the rest of her set
    std::string getKickOutVoice(int subCharaId) const;
    std::int64_t kickOutSubChara(const VisitCharaDTO& visit);  // returns the reward
    bool hasVisitCharaHistoryList(int roomId) const;
    std::vector<VisitCharaHistoryDTO> getVisitCharaHistoryList(int roomId);  // the latest; each is told only once

    // ---- Rooms ----
    std::vector<RoomDTO> getRoomSelectInfoList() const;
    std::optional<RoomDTO> getRoomSelectInfo(int roomId) const;
    void enterRoom(int roomId);  // it becomes the current one
    bool takeRoomGuidance();     // true only on the first visit to the room list
    void changeRoomName(int roomId, const std::string& name);
    bool isRoomLocked(int roomId) const;
    void lockRoom(int roomId);  // visitors leave at once
    void unlockRoom(int roomId);
    BgEntity getCurrentBgEntity(int roomId) const;

    // ---- Placing ----
    enum class PosterPosType { First, Second };
    static constexpr int firstWallpaper = 1;  // each room comes with a copy
    // Without a spare copy, these two take it from another place.
    void changeBg(int roomId, int bgId);
    void putPoster(int roomId, int posterId, PosterPosType place, bool isFromOtherPlace);
    void popPoster(int roomId, PosterPosType place);
    std::optional<PosterEntity> getHungPoster(int roomId, PosterPosType place) const;
    void releasePoster(int posterId);  // takes it off a wall if the player has no other copy
    void putFurniture(PlayerFurnitureEntity& piece);
    void popFurniture(PlayerFurnitureEntity& piece);
    void removeAllMakeOverItems(int roomId);  // except the wallpaper
    // The piece to start placing with: one in store, else one in the current room, else one that stands elsewhere. Its
    // id is 0 when there is none.
    PlayerFurnitureEntity getRoomStartWithDeployModeTarget(const MakeOverItemDTO& item) const;

    // ---- A simulation of the planning, for the debug menu: times in seconds; an interval of 0 sends nobody away ----
    struct TestVisitPlanResult {
        VisitCharaDTO visit;
        std::string furnitureName;
        std::map<std::int64_t, std::int64_t> visits;  // arrival, departure
        std::map<int, int> unVisitFactors;            // the count of each UnVisitFactor
        std::set<std::int64_t> checkedAt;

        void note(const VisitCharaDTO& planned);
    };
    std::vector<TestVisitPlanResult> testVisitPlan(std::int64_t duration, std::int64_t planInterval,
                                                   std::int64_t charaKickOutInterval,
                                                   std::int64_t subCharaKickOutInterval) const;

private:
    void settle(PlayerVisitCharaHistoryEntity bill);  // charges the visit, and adds the love that it brought; not saved
    void saveHistory();                               // of each room the latest visits
    void savePlayerVisitCharaInfo();
    void savePlayerRoomInfo();  // also saves the visits
    void startMonitoring(const char* monitor, bool isCurrentRoomLeftOut);

    void removePieces(const std::vector<int>& pieceIds) override;

    static constexpr std::size_t longestHistory = 100;  // of a room

    VisitPlan _plan;
    PlayerTableCache<PlayerVisitCharaHistoryEntity> _history;  // deleted once the player has seen them
};
