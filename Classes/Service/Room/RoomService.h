#pragma once
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Room/PlayerFurnitureEntity.h"
#include "DataModel/Room/PresentEntity.h"
#include "DataModel/Room/RoomDTO.h"
#include "DataModel/Room/VisitCharaDTO.h"
#include "DataModel/Room/VisitCharaHistoryDTO.h"
#include "engine/base/Ref.h"
#include <array>
#include <optional>
#include <set>

class Seats;

// The player's rooms, what stands and hangs in them, and who comes to visit. Each piece of furniture offers places to
// some visitors. Visits are planned ahead as long as there is money for them: a visitor costs money and brings love.
class RoomService : public engine::Ref {
public:
    bool init() override;

    // ---- Visits ----
    void updateVisitPlan();  // ends past visits and plans new ones; not during the tutorial
    void updateVisitPlan(long now);
    void updateTutorialVisitPlan();  // makes a visitor come at once
    std::vector<VisitCharaDTO> getVisitCharaDtoList(int pieceId) const;
    bool hasVisitCharaInStay(int roomId) const;  // a visitor that the player has not seen yet
    void updateVisitCharaNotifiedIfIsStay(int roomId);
    void addPlayerClothesIfInStay(int roomId);  // gives the player the clothes that the visitors wear
    // For notifications: the arrival times of visitors in clothes that the player lacks, and those of sub characters,
    // by name.
    std::vector<long> getLocalPushNewCharaInfo(long now) const;
    std::map<std::string, long> getLocalPushSubCharaInfo(long now) const;
    // These dispatch GameEvent::charaCameToRoom once a second while an unseen visitor is present. The second pair
    // ignores the current room.
    void startMonitoringVisitChara();
    void stopMonitoringVisitChara();
    void startMonitoringOtherRoomVisitChara();
    void stopMonitoringOtherRoomVisitChara();

    // ---- Visitors ----
    void addLoveRateByStroke(const VisitCharaDTO& visit);
    std::vector<PresentEntity> getGivePresentList(int charaId) const;  // the presents that she would hand over now
    std::vector<std::pair<VisitCharaDTO, std::vector<PresentEntity>>> getGivePresentListOfRoom(int roomId) const;
    void saveRecievedPresent(const PresentEntity& present);
    void kickOutChara(const VisitCharaDTO& visit);  // also sends away the rest of her set
    std::string getKickOutVoice(int subCharaId) const;
    std::int64_t kickOutSubChara(const VisitCharaDTO& shown);  // returns the reward
    bool hasVisitCharaHistoryList(int roomId) const;
    std::vector<VisitCharaHistoryDTO> getVisitCharaHistoryList(int roomId);  // returns each visit only once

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
    void changeBg(int roomId, int bgId);
    void putPoster(int roomId, int posterId, PosterPosType place, bool isFromOtherPlace);
    void popPoster(int roomId, PosterPosType place);
    std::optional<PosterEntity> getHungPoster(int roomId, PosterPosType place) const;
    void releasePoster(int posterId);  // takes it off a wall if the player has no other copy
    void putFurniture(PlayerFurnitureEntity& piece);
    void popFurniture(PlayerFurnitureEntity& piece);
    void removeAllMakeOverItems(int roomId);  // except the wallpaper
    // The piece to start placing with: one in store, else one that stands somewhere; its id is 0 when there is none.
    PlayerFurnitureEntity getRoomStartWithDeployModeTarget(const MakeOverItemDTO& item) const;

    // ---- Room items; room 0 means all rooms ----
    std::vector<MakeOverItemDTO> getBgInfoList(int roomId) const;
    std::vector<MakeOverItemDTO> getPosterInfoList(int roomId) const;
    std::optional<MakeOverItemDTO> getBgInfo(int bgId) const;
    std::optional<MakeOverItemDTO> getPosterInfo(int posterId) const;
    std::vector<MakeOverItemDTO> getMakeOverItemDTOList() const;  // wallpapers, then posters, as the shop orders them
    std::vector<MakeOverItemDTO> getInUseAllMakeOverItemInfoList() const;
    // What the player owns, the latest first.
    std::vector<MakeOverItemDTO> getFurnituireListForRoom() const;
    std::vector<MakeOverItemDTO> getBGListForRoom() const;
    std::vector<MakeOverItemDTO> getPosterListForRoom() const;

    bool isUnlocked(const MakeOverItemDTO& item, long now) const;
    int getTotalCount(const MakeOverItemDTO& item) const;
    int getInUseCount(const MakeOverItemDTO& item) const;
    int getUnsedCount(const MakeOverItemDTO& item) const;
    struct KindCount {
        int all = 0, owned = 0;
    };
    KindCount getUniqueAllMOItemsCount() const;
    std::vector<int> getClothesIds(int furnitureId) const;  // the clothes of the visitors that it attracts
    void sellMakeOverItem(MakeOverItemDTO& item);           // the caller adds the earnings

    // ---- Taking items away ----
    std::vector<int> getInvalidFurnitureIds() const;
    std::vector<int> getInvalidBgIds() const;
    std::vector<int> getInvalidPosterIds() const;
    void validateMakeOverItem();  // removes items that the master data marks invalid
    void recallMakeOverItem();    // removes items that the operator has recalled from this player

    // ---- A simulation of the planning, for the debug menu: times in seconds; an interval of 0 sends nobody away ----
    struct TestVisitPlanResult {
        VisitCharaDTO visit;
        std::string furnitureName;
        std::map<long, long> visits;        // arrival, departure
        std::map<int, int> unVisitFactors;  // the count of each UnVisitFactor
        std::set<long> checkedAt;

        void note(const VisitCharaDTO& planned);
    };
    std::vector<TestVisitPlanResult> testVisitPlan(long duration, long planInterval, long charaKickOutInterval,
                                                   long subCharaKickOutInterval);

private:
    // ---- The plan ----
    bool checkOutOverStayer(long now);
    void checkOut(VisitCharaDTO& visit, long now);
    std::int64_t calculateAvailableMoney(long now) const;  // the money that no planned visit will take
    bool updateSubCharaVisitPlan(PlayerRoomEntity& room, long now);
    bool updateCharaVisitPlan(long now, bool isTutorial);
    UnVisitFactor planVisit(const std::vector<VisitCharaDTO*>& party, const VisitCharaDTO& lead, long now,
                            bool isTutorial);
    std::vector<VisitCharaDTO*> getParty(VisitCharaDTO& visit);
    bool isVisitCharaUnlocked(const VisitCharaDTO& visit, long now) const;
    bool isOccupied(int pieceId, long now) const;
    Seats getFreeSeats(const VisitCharaDTO& visit, long now) const;

    VisitCharaDTO* findVisit(int pieceId, int visitCharaId);
    void addVisits(const std::vector<PlayerFurnitureEntity>& pieces);
    void removeVisits(const std::vector<int>& pieceIds);
    void savePlayerVisitCharaInfo() const;
    void savePlayerRoomInfo() const;  // also saves the visits
    void startMonitoring(const char* monitor, bool isCurrentRoomLeftOut);

    // ---- Room items, by their type and id ----
    using ItemCounts = std::array<std::map<int, int>, 3>;
    void takeAway(const ItemCounts& counts);
    void addDollSaleLog(const FurnitureDTO& prize) const;

    std::vector<VisitCharaDTO> _visits;
    PlayerTableCache<PlayerVisitCharaHistoryEntity> _history;  // deleted once the player has seen them
    std::int64_t _availableMoney = 0;
};
