#pragma once
#include "DataModel/Event/EventBannerEntity.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventFurnitureEntity.h"
#include "DataModel/Event/EventItemRewardDTO.h"
#include "DataModel/Event/EventMaintenanceEntity.h"
#include "DataModel/Event/EventMapV2ParamEntity.h"
#include "DataModel/Event/EventStoryEntity.h"
#include "DataModel/Event/EventWordParamEntity.h"
#include "DataModel/Event/PlayerEventCharaEntity.h"
#include "DataModel/Event/PlayerEventEntity.h"
#include "DataModel/PlayerTableCache.h"
#include "Service/Event/DollExchange.h"
#include "Service/Event/EventRanking.h"
#include "engine/base/Ref.h"
#include <functional>
#include <optional>
#include <utility>

enum class SceneType;

// Events: for some weeks the party collects event items on a special board or in a dungeon. The number of items earns
// rewards and a rank in the event's ranking (EventRanking). The final rank earns doll tickets, which buy clothes and
// dolls (DollExchange).
//
// An event may run several times, for example each weekend. Each run is called an "opening" of the event, and has its
// own progress and ranking.
class EventService : public engine::Ref {
public:
    bool init() override;

    // ---- Which event is open; 0 is none ----
    int getOpenEventId() const;
    bool isEventMapOpen(int eventId) const;
    bool isRunning(int eventId) const;  // even if the open board is another event's
    bool wasPostponedAfterVisit(int eventId) const;
    bool isLatestEventMapOpen() const { return getOpenEventId() != 0; }
    int getEventIdDisplayedInMenu() const;
    EventBaseEntity getEventInfo(int eventId) const;  // blank when the master data lacks the event
    // Whether the event has a ranking, a gacha and floors.
    EventKind kindOf(int eventId) const { return getEventInfo(eventId).kind(); }
    EventWordParamEntity getSharedTexts() const;
    std::vector<EventBannerEntity> getOpenBanners() const;  // for the menu, in its order
    // The event is closed while its ranking is under maintenance.
    bool isEventMaintenance(int eventId) const { return kindOf(eventId).hasRanking && getEventMaintenanceInfo(); }
    std::optional<EventMaintenanceEntity> getEventMaintenanceInfo() const;

    // ---- The player's progress, stored with GameManager::savePlayerData() ----
    // Call this before the event's page or board opens. Begins the progress if the event is new, or has opened again.
    void cachePlayerEventInfo(int eventId);
    bool hasOpenedAgain(const PlayerEventEntity& progress) const;
    const PlayerEventEntity* getPlayerEventInfo(int eventId) const;  // null: no visit yet
    PlayerEventEntity& getProgress(int eventId);                     // changes are lost if there was no visit yet
    // Whether the player has ever visited the event.
    bool hasInitializedCurrPlayerEventData(int eventId) const { return getPlayerEventInfo(eventId); }
    void savePlayerEventInfo() { _progress.save(); }  // in all events
    void reloadProgress(int eventId);                 // undoes all changes since the last save
    void setNameInRankings(const std::string& name);  // the same in all events
    bool markRulesSeen(int eventId);                  // false: this was stored before
    void addRound(int eventId);                       // called when the party passes the start of the board

    // ---- The party on event boards. Its order and clothes may differ from the main board's ----
    void initPlayerEventCharaList();  // copies the main board's party if there is none yet
    const std::vector<PlayerEventCharaEntity>& getPlayerEventCharaInfo() const { return _party; }
    void setPlayerEventCharaInfo(const std::vector<PlayerEventCharaEntity>& party) { _party = party; }
    void savePlayerEventCharaInfoList();

    // ---- The board that is played ----
    void enterBoard(int eventId);  // 0: the main board
    // 0 on the main board. Stays set if the event ends during a turn, or while the app is in the background.
    int getPlayedEventId() const { return _playedEvent; }
    bool getIsEventMapMode() const { return _playedEvent != 0; }
    // False if the event has opened again since the player came to its board.
    bool isPlaying(int eventId) const;
    // Call this before the player changes the party, which might otherwise be that of an event that has ended.
    void leaveBoardIfClosed();

    // ---- How the open board is drawn ----
    enum class MapParamType {
        SpriteSheets = 1,
        SquareTiles,
        AdTiles,
        TunnelTile,
        RoadTiles,
        SymbolTiles,
        BuildingTiles,  // the first and the last number of all tiles that are drawn beside the roads
        Buildings,
        GroundColor,
    };
    void initMapParam(int eventId);  // call this first
    EventMapParamEntity getMapParamInfo(MapParamType type) const;
    // One for each group of buildings, with its tile numbers and its folder of pictures.
    std::vector<EventMapParamEntity> getBuildingParams() const;

    // ---- Stories ----
    std::optional<EventStoryEntity> getEventStoryInfo(int storyId) const;
    std::vector<EventStoryEntity> getEventStoryInfoList(int eventId) const;
    std::string getEventStoryBGM(int storyId) const;
    std::string getStoryPicture(int storyId) const;  // for the gift box; "": none
    // True if the player has not seen the event's opening story. The story's scene then plays it next, and returns to
    // the scene `returnTo`.
    bool prepareFirstStory(int eventId, SceneType returnTo);
    // `onStory` has to open the story's scene. Calls neither function if eventId is 0.
    void moveToEventStoryIfNeed(int eventId, SceneType returnTo, const std::function<void()>& onStory,
                                const std::function<void()>& onNoStory);

    // ---- Event items ----
    int getBaseEarnings(int eventId, int steps) const;
    double getAddItemCountFactor() const;             // 0.1 means 10 %
    int getBonusEarnings(int base) const;             // what event furniture adds to `base`
    std::string getAddItemCountFactorString() const;  // in per cent; "": no bonus
    std::optional<EventFurnitureEntity> getEventFactorInfo(MakeOverItemType type, int itemId) const;
    // Adds to `comment`, the item's description, a line about the item's bonus in events.
    std::string getEventFactorComment(MakeOverItemType type, int itemId, const std::string& comment) const;
    enum class AddScoreType { Play = 1, Gift = 2 };  // where items come from; at present, all count the same
    // Also grants the rewards for the new total. False if no event is open and the player is not on an event's board.
    // `bonus`: what event furniture adds to `base`.
    bool addItemCount(int eventId, int base, int bonus, AddScoreType = AddScoreType::Play);
    int getRoundReward(int eventId);  // for the lap that has just ended: more after each lap, up to a limit

    // ---- Rewards for event items: each is earned when the player reaches its number of items ----
    std::vector<EventItemRewardDTO> getEventItemRewardList(int eventId) const;
    void earnEventItemRewardIfNeeded(int eventId);
    std::vector<EventItemRewardDTO> getUnshownEarnedEventItemRewardList(int eventId);
    void updateLastShowneEarnedEventItemRewardId(int eventId, int rewardId);

    // ---- Gifts that the player takes from the gift box ----
    void recieveItemFromGift(int eventId, int count);  // does nothing unless the event is running
    void recieveStoryFromGift(int storyId);
    void recieveRankRewardFromGift(int eventId, int tickets) { dolls.addDollTickets(eventId, tickets, 0); }
    void recieveCompensationRankRewardFromGift(int eventId, int tickets) {
        dolls.addDollTickets(eventId, tickets, tickets);
    }

    // ---- The ranking, and the exchange for the doll tickets that it earns ----
    EventRanking ranking;
    DollExchange dolls;
    using RankingList = RankingEntry;
    void sendCurrUserName(int eventId) { ranking.sendCurrUserName(eventId); }
    bool validateEventUserName(const std::string& name) const { return ranking.validateEventUserName(name); }
    void getRank(int eventId, EventRanking::RankInfoCB done) { ranking.getRank(eventId, std::move(done)); }
    void getRankingListTop(int eventId, EventRanking::RankListCB done) {
        ranking.getRankingListTop(eventId, std::move(done));
    }
    void getRankingListSelf(int eventId, EventRanking::RankListCB done) {
        ranking.getRankingListSelf(eventId, std::move(done));
    }
    void clearCB() { ranking.clearCB(); }
    bool isRankingCollecting(int eventId) const { return ranking.isRankingCollecting(eventId); }
    auto getEventRankRewardList(int eventId) const { return ranking.getEventRankRewardList(eventId); }
    void recoverDollTicketIfNeeded(int eventId) { dolls.recoverDollTicketIfNeeded(eventId); }
    auto getEventExchangeClothesList(int eventId) const { return dolls.getEventExchangeClothesList(eventId); }
    auto getEventExchangeFurnitureList(int eventId) const { return dolls.getEventExchangeFurnitureList(eventId); }
    auto getEventInfoOnExchange() const { return dolls.getEventInfoOnExchange(); }
    std::string getDollExchangeLimitTerm(int eventId) const { return dolls.getDollExchangeLimitTerm(eventId); }
    void validateDollCount() { dolls.validateDollCount(); }

private:
    PlayerEventEntity* findProgress(int eventId);
    int getOpeningDay(int eventId) const;  // such as 20240131
    void beginEvent(int eventId);
    void beginNextOpening(PlayerEventEntity& progress);
    void carryOverDungeonProgress(PlayerEventEntity& progress);
    void copyTravelStatesFromMainBoard();
    void markFirstStoryAsSeen(int eventId, int storyId);
    PlayerEventEntity createProgress(int eventId, int openingDay, const PlayerEventEntity* before) const;
    // For progress from an older version, or from before a change of the master data.
    void repairProgressIfNeeded(PlayerEventEntity& progress);
    void correctOpeningDayIfNeeded(PlayerEventEntity& progress);
    void movePartyToNewBoardIfNeeded(PlayerEventEntity& progress);
    void logParticipation(int eventId);
    void saveEventItemReward(const std::vector<EventItemRewardDTO>& rewards);

    PlayerTableCache<PlayerEventEntity> _progress;
    std::vector<PlayerEventCharaEntity> _party;
    int _playedEvent = 0, _playedOpening = 0;
    std::vector<EventMapV2ParamEntity> _mapParams;
};
