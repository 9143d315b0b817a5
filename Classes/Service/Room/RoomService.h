#pragma once
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PresentEntity.h"
#include "DataModel/Room/VisitCharaHistoryDTO.h"
#include "Service/Room/RoomItems.h"
#include "Service/Room/VisitPlan.h"
#include <set>

struct RoomDTO;

// The player's rooms, the furniture, wallpapers and posters in them, and their visitors. A visit costs the player
// money, and makes the visitor fonder of them.
class RoomService : public RoomItems {
public:
    bool init() override;

    // ---- Visits ----
    void updateVisitPlan();  // ends the visits whose time is over, and plans new ones; does nothing during the tutorial
    void updateVisitPlan(std::int64_t now);                                       // the same at another time, for tests
    void updateTutorialVisitPlan();                                               // makes a visitor come at once
    std::vector<VisitCharaDTO> getVisitCharaDtoList(int furniturePieceId) const;  // the visits to this piece
    bool hasVisitCharaInStay(int roomId) const;         // whether the player has yet to see a visitor in this room
    void updateVisitCharaNotifiedIfIsStay(int roomId);  // the player has seen the visitors in this room
    void addPlayerClothesIfInStay(int roomId);          // gives the player the clothes that the visitors wear
    // When visitors will arrive, for notifications on the phone: those in clothes that the player does not own, and sub
    // characters by name.
    std::vector<std::int64_t> getLocalPushNewCharaInfo(std::int64_t now) const;            // visitors in new clothes
    std::map<std::string, std::int64_t> getLocalPushSubCharaInfo(std::int64_t now) const;  // uninvited guests
    // From start to stop, GameEvent::charaCameToRoom is sent when there is a visitor whom the player has not seen yet,
    // and again when there is none any more.
    void startMonitoringVisitChara();  // watches for new visitors in all rooms
    void stopMonitoringVisitChara();
    void startMonitoringOtherRoomVisitChara();  // watches for new visitors in the other rooms
    void stopMonitoringOtherRoomVisitChara();

    // ---- Visitors ----
    bool isStillHere(const VisitCharaDTO& shown) { return _plan.findShownVisit(shown) != nullptr; }
    void addLoveRateByStroke(const VisitCharaDTO& visit);  // call this when the player has stroked a visitor
    // Each present needs a certain love for the player, and is given once.
    std::vector<PresentEntity> getGivePresentList(int charaId) const;  // what this character can give now
    struct Giver {                                                     // a visitor who has presents for the player
        VisitCharaDTO visit;
        std::vector<PresentEntity> presents;
    };
    std::vector<Giver> getGivePresentListOfRoom(int roomId) const;  // who can give presents in this room
    void saveRecievedPresent(const PresentEntity& present);         // notes that the player has got the present
    void kickOutChara(const VisitCharaDTO& visit);      // also sends away the visitors who came together with this one
    std::string getKickOutVoice(int subCharaId) const;  // what an uninvited guest says when sent away
    std::int64_t kickOutSubChara(const VisitCharaDTO& visit);  // returns the reward
    bool hasVisitCharaHistoryList(int roomId) const;           // whether there are past visits to tell the player of
    // The past visits of which the player has not been told yet. Each visit is returned only once.
    std::vector<VisitCharaHistoryDTO> getVisitCharaHistoryList(int roomId);  // deletes what it returns

    // ---- Rooms ----
    std::vector<RoomDTO> getRoomSelectInfoList() const;          // all rooms, for the list of rooms
    std::optional<RoomDTO> getRoomSelectInfo(int roomId) const;  // nullopt for an unknown id
    void enterRoom(int roomId);                                  // makes it the current room
    bool recordRoomListVisit();  // returns true for the first visit to the room list, which shows a guide
    void changeRoomName(int roomId, const std::string& name);
    bool isRoomLocked(int roomId) const;            // no visitors come to a locked room
    void lockRoom(int roomId);                      // its visitors leave at once, and no new ones come
    void unlockRoom(int roomId);                    // visitors can come again
    BgEntity getCurrentBgEntity(int roomId) const;  // the room's wallpaper

    // ---- Placing ----
    enum class PosterPosType { First, Second };
    static constexpr int firstWallpaper = 1;  // the default, of which there is a copy for each room
    // If all copies of the wallpaper or poster hang on walls already, changeBg() and putPoster() take one off its wall.
    // `isFromOtherSide`: the player has moved the poster within the room.
    void changeBg(int roomId, int bgId);                                                 // puts a wallpaper up
    void putPoster(int roomId, int posterId, PosterPosType side, bool isFromOtherSide);  // hangs a poster up
    void popPoster(int roomId, PosterPosType side);                                   // takes the poster off the wall
    std::optional<PosterEntity> getHungPoster(int roomId, PosterPosType side) const;  // nullopt if there is none
    void releasePoster(int posterId);                 // takes a copy off a wall, unless the player has an unused copy
    void putFurniture(PlayerFurnitureEntity& piece);  // places the piece in the room that it names
    void popFurniture(PlayerFurnitureEntity& piece);  // removes the piece from its room
    void removeAllMakeOverItems(int roomId);          // except the wallpaper
    // The piece that the player is going to place: an unused one, else one in the current room, else one in another
    // room. Its id is 0 when the player owns none.
    PlayerFurnitureEntity getRoomStartWithDeployModeTarget(const MakeOverItemDTO& item) const;  // id 0: none

    // ---- For the debug menu: a simulation of visits. All times are in seconds ----
    struct TestVisitPlanResult {
        VisitCharaDTO visit;
        std::string furnitureName;
        std::map<std::int64_t, std::int64_t> visits;  // from the time of arrival to that of departure
        std::map<int, int> unVisitFactors;            // how often each UnVisitFactor prevented a visit
        std::set<std::int64_t> checkedAt;             // the planned times of the next tries

        void add(const VisitCharaDTO& planned);  // counts the last try to plan a visit
    };
    // Updates the plan every `planInterval`, and sends visitors away every `...KickOutInterval`; 0: never.
    std::vector<TestVisitPlanResult> testVisitPlan(std::int64_t duration, std::int64_t planInterval,
                                                   std::int64_t charaKickOutInterval,
                                                   std::int64_t subCharaKickOutInterval) const;

private:
    void releaseWallpaper(int bgId);  // another room gives up its copy, if all are in use
    void chargeVisits(const std::vector<PlayerVisitCharaHistoryEntity>& bills);
    void chargeVisit(PlayerVisitCharaHistoryEntity bill);  // takes the money for a past visit from the player
    void saveHistory();                                    // keeps only the latest visits to each room
    void savePlayerVisitCharaInfo();                       // saves the plan
    void savePlayerRoomInfo();                             // also saves the visits
    bool hasNewVisitor(bool ignoresCurrentRoom) const;     // whether the player has yet to see a visitor
    void startMonitoring(const char* timer, bool ignoresCurrentRoom);  // watches for new visitors

    void removePieces(const std::vector<int>& pieceIds) override;

    static constexpr std::size_t longestHistory = 100;  // visits to one room

    VisitPlan _plan;
    PlayerTableCache<PlayerVisitCharaHistoryEntity> _history;  // the past visits that the player has not been told of
};
