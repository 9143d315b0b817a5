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
    int getOpenEventId() const;              // the event whose board is open, or 0
    bool isEventMapOpen(int eventId) const;  // whether the board of this event is open
    bool isRunning(int eventId) const;       // whether the event runs now, even if the open board is another event's
    // Whether the event was postponed after the player took part, so that its ranks are not final yet.
    bool wasPostponedAfterVisit(int eventId) const;
    bool isLatestEventMapOpen() const { return getOpenEventId() != 0; }  // whether the board of any event is open
    int getEventIdDisplayedInMenu() const;  // the event for the menu: the one whose doll exchange has opened last
    EventBaseEntity getEventInfo(int eventId) const;  // the event's data; blank when the master data lacks the event
    // Tells whether the event has a ranking, a gacha and floors.
    EventKind kindOf(int eventId) const { return getEventInfo(eventId).kind(); }
    EventWordParamEntity getSharedTexts() const;            // the texts that all events share
    std::vector<EventBannerEntity> getOpenBanners() const;  // the banners of the menu, in their order
    // Whether the event is closed because its ranking is under maintenance.
    bool isEventMaintenance(int eventId) const { return kindOf(eventId).hasRanking && getEventMaintenanceInfo(); }
    std::optional<EventMaintenanceEntity> getEventMaintenanceInfo() const;  // the present maintenance; nullopt: none

    // ---- The player's progress, stored with GameManager::savePlayerData() ----
    // Call this before the event's page or board opens. Begins the progress if the event is new, or has opened again.
    void cachePlayerEventInfo(int eventId);  // prepares the event for the player's visit
    // Whether the event has opened again since the player's last visit.
    bool hasOpenedAgain(const PlayerEventEntity& progress) const;
    const PlayerEventEntity* getPlayerEventInfo(int eventId) const;  // the player's progress; null: no visit yet
    PlayerEventEntity& getProgress(int eventId);  // the player's progress, which the caller may change
    // Whether the player has ever visited the event.
    bool hasInitializedCurrPlayerEventData(int eventId) const { return getPlayerEventInfo(eventId); }
    void savePlayerEventInfo() { _progress.save(); }  // saves the player's progress in all events
    void reloadProgress(int eventId);                 // undoes what has changed in the progress since the last save
    void setNameInRankings(const std::string& name);  // sets the player's name, the same for all events
    bool markRulesSeen(int eventId);  // stores that the player has seen the rules; false: this was stored before
    void addRound(int eventId);       // counts one more round; called when the party passes the start of the board

    // ---- The party on event boards. Its order and clothes may differ from the main board's ----
    void initPlayerEventCharaList();  // if there is no party for event boards yet, copies the main board's party
    const std::vector<PlayerEventCharaEntity>& getPlayerEventCharaInfo() const { return _party; }
    void setPlayerEventCharaInfo(const std::vector<PlayerEventCharaEntity>& party) { _party = party; }
    void savePlayerEventCharaInfoList();  // stores the party for event boards

    // ---- The board that is played ----
    void enterBoard(int eventId);  // remembers that the player is on this event's board; 0: on the main board
    // The event whose board the player is on, or 0. Stays set if the event ends during a turn, or while the app is in
    // the background.
    int getPlayedEventId() const { return _playedEvent; }
    bool getIsEventMapMode() const { return _playedEvent != 0; }  // whether the player is on an event's board
    // Whether the player is on the event's board. False if the event has opened again since the player came there.
    bool isPlaying(int eventId) const;
    // Call this before the player changes the party. Otherwise the player might change the party of an event that has
    // ended.
    void leaveBoardIfClosed();  // returns to the main board and its party if the event has ended

    // ---- How the open board is drawn ----
    enum class MapParamType {
        SpriteSheets = 1,
        SquareTiles,
        AdTiles,
        TunnelTile,
        RoadTiles,
        SymbolTiles,
        BuildingTiles,  // the numbers of all tiles that are drawn beside the roads: the first and the last
        Buildings,
        GroundColor,
    };
    void initMapParam(int eventId);  // loads the data that tell how this event's board is drawn
    EventMapParamEntity getMapParamInfo(MapParamType type) const;  // how this part of the board is drawn
    // How the buildings are drawn: one row for each group of buildings, with its tile numbers and its folder of
    // pictures.
    std::vector<EventMapParamEntity> getBuildingParams() const;

    // ---- Stories ----
    std::optional<EventStoryEntity> getEventStoryInfo(int storyId) const;  // the story's data; nullopt: unknown id
    std::vector<EventStoryEntity> getEventStoryInfoList(int eventId) const;
    std::string getEventStoryBGM(int storyId) const;  // the music that is played with the story
    std::string getStoryPicture(int storyId) const;   // the story's picture in the gift box; "": none
    // Returns true if the player has not seen the event's opening story yet. The story's scene then plays this story
    // next, and returns to the scene `returnTo`.
    bool prepareFirstStory(int eventId, SceneType returnTo);
    // Calls prepareFirstStory(). If that returns true, calls `onStory`, which has to open the story's scene. Otherwise
    // calls `onNoStory`. Does nothing if eventId is 0.
    void moveToEventStoryIfNeed(int eventId, SceneType returnTo, const std::function<void()>& onStory,
                                const std::function<void()>& onNoStory);

    // ---- Event items ----
    int getBaseEarnings(int eventId, int steps) const;  // how many event items the party gets after so many steps
    double getAddItemCountFactor() const;  // the bonus for event furniture in the rooms: 0.1 means 10 % more items
    int getBonusEarnings(int base) const;  // how many items event furniture adds to `base`
    std::string getAddItemCountFactorString() const;  // the bonus for event furniture as a text, in per cent; "": none
    // The bonus that this room item brings as event furniture; nullopt: none.
    std::optional<EventFurnitureEntity> getEventFactorInfo(MakeOverItemType type, int itemId) const;
    // Returns `comment`, the item's description, with an added line about this bonus.
    std::string getEventFactorComment(MakeOverItemType type, int itemId, const std::string& comment) const;
    enum class AddScoreType { Play = 1, Gift = 2 };  // where items come from; at present, all count the same
    // Returns false, and gives no items, if no event is open. `bonus` is what event furniture adds to `base`.
    bool addItemCount(int eventId, int base, int bonus, AddScoreType = AddScoreType::Play);  // gives the player items
    int getRoundReward(int eventId);  // how many event items the party gets for the lap that it has just completed

    // ---- Rewards for event items: each is earned when the player reaches its number of items ----
    std::vector<EventItemRewardDTO> getEventItemRewardList(int eventId) const;  // all rewards of the event
    void earnEventItemRewardIfNeeded(int eventId);  // grants the rewards for which the player has enough event items
    // The rewards that were granted, but not shown to the player yet.
    std::vector<EventItemRewardDTO> getUnshownEarnedEventItemRewardList(int eventId);
    // Stores that this reward and all rewards before it were shown.
    void updateLastShowneEarnedEventItemRewardId(int eventId, int rewardId);

    // ---- Gifts that the player takes from the gift box ----
    void recieveItemFromGift(int eventId, int count);  // gives the event items, if the event is still running
    void recieveStoryFromGift(int storyId);            // unlocks the event's story
    // Gives the player doll tickets, as the reward for a rank.
    void recieveRankRewardFromGift(int eventId, int tickets) { dolls.addDollTickets(eventId, tickets, 0); }
    // Gives the player doll tickets that replace lost tickets.
    void recieveCompensationRankRewardFromGift(int eventId, int tickets) {
        dolls.addDollTickets(eventId, tickets, tickets);
    }

    // ---- The ranking, and the exchange for the doll tickets that it earns ----
    EventRanking ranking;
    DollExchange dolls;
    using RankingList = RankingEntry;
    void sendCurrUserName(int eventId) { ranking.sendCurrUserName(eventId); }  // sends the player's name to the ranking
    bool validateEventUserName(const std::string& name) const { return ranking.validateEventUserName(name); }
    void getRank(int eventId, EventRanking::RankInfoCB done) { ranking.getRank(eventId, std::move(done)); }
    void getRankingListTop(int eventId, EventRanking::RankListCB done) {
        ranking.getRankingListTop(eventId, std::move(done));
    }
    void getRankingListSelf(int eventId, EventRanking::RankListCB done) {
        ranking.getRankingListSelf(eventId, std::move(done));
    }
    void clearCB() { ranking.clearCB(); }  // cancels the callbacks of pending requests
    bool isRankingCollecting(int eventId) const { return ranking.isRankingCollecting(eventId); }
    auto getEventRankRewardList(int eventId) const { return ranking.getEventRankRewardList(eventId); }
    void recoverDollTicketIfNeeded(int eventId) { dolls.recoverDollTicketIfNeeded(eventId); }
    auto getEventExchangeClothesList(int eventId) const { return dolls.getEventExchangeClothesList(eventId); }
    auto getEventExchangeFurnitureList(int eventId) const { return dolls.getEventExchangeFurnitureList(eventId); }
    auto getEventInfoOnExchange() const { return dolls.getEventInfoOnExchange(); }
    std::string getDollExchangeLimitTerm(int eventId) const { return dolls.getDollExchangeLimitTerm(eventId); }
    void validateDollCount() { dolls.validateDollCount(); }

private:
    PlayerEventEntity* findProgress(int eventId);  // the player's progress; null: no visit yet
    // Returns 0 for an event that runs only once.
    int getOpeningDay(int eventId) const;                        // the day on which the event last opened, as 20240131
    void beginEvent(int eventId);                                // creates or resets the player's progress in an event
    void beginNextOpening(PlayerEventEntity& progress);          // resets the progress, except in an unfinished dungeon
    void carryOverDungeonProgress(PlayerEventEntity& progress);  // keeps an unfinished dungeon for the next opening
    void copyTravelStatesFromMainBoard();  // copies from the main board which characters travel and which rest
    void markFirstStoryAsSeen(int eventId, int storyId);  // stores that the player has seen the event's first story
    // Returns the progress with which the player begins when the event has opened, for the first time or again.
    // `before` is the player's progress in the last opening; null: there is none.
    PlayerEventEntity createProgress(int eventId, int openingDay, const PlayerEventEntity* before) const;
    // Corrects progress from an older version, or from before a change of the master data.
    void repairProgressIfNeeded(PlayerEventEntity& progress);
    void correctOpeningDayIfNeeded(PlayerEventEntity& progress);  // sets or clears the day of the event's opening
    // If the party is on the old board of event 13, moves it to the new one.
    void movePartyToNewBoardIfNeeded(PlayerEventEntity& progress);
    void logParticipation(int eventId);  // tells the server once that the player takes part in the event
    void saveEventItemReward(const std::vector<EventItemRewardDTO>& rewards);  // gives the player these rewards

    PlayerTableCache<PlayerEventEntity> _progress;
    std::vector<PlayerEventCharaEntity> _party;
    int _playedEvent = 0, _playedOpening = 0;
    std::vector<EventMapV2ParamEntity> _mapParams;
};
