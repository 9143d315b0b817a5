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
// rewards and a place in the event's ranking (EventRanking). The final place earns doll tickets, which buy clothes and
// dolls (DollExchange).
//
// An event may return, as on each weekend. Then each opening has its own progress and ranking.
class EventService : public engine::Ref {
public:
    bool init() override;

    // ---- Which event is open; 0 is none ----
    int getOpenEventId() const;              // the event whose board is open, or 0
    bool isEventMapOpen(int eventId) const;  // whether the board of this event is open
    bool isRunning(int eventId) const;       // whether the event runs now; another event's board may be open meanwhile
    bool isPostponed(int eventId) const;  // whether the start was moved to a later day after the player had taken part
    bool isLatestEventMapOpen() const { return getOpenEventId() != 0; }  // whether the board of any event is open
    int getEventIdDisplayedInMenu() const;  // the event that the menu shows: its doll exchange has opened last
    EventBaseEntity getEventInfo(int eventId) const;  // the event's data; blank when the master data lacks the event
    // Tells whether the event has a ranking, a gacha and floors.
    EventKind kindOf(int eventId) const { return getEventInfo(eventId).kind(); }
    void clearCacheData() {}                // nothing to clear: the tables' import updates their rows in memory
    EventWordParamEntity getWords() const;  // the texts that all events share
    std::vector<EventBannerEntity> getOpenBanners() const;  // the banners of the menu, in their order
    // Whether the event is closed, as the ranking is under maintenance.
    bool isEventMaintenance(int eventId) const { return kindOf(eventId).hasRanking && getEventMaintenanceInfo(); }
    std::optional<EventMaintenanceEntity> getEventMaintenanceInfo() const;  // nullopt: there is no maintenance now

    // ---- The player's progress, stored with GameManager::savePlayerData() ----
    void cachePlayerEventInfo(int eventId);  // call before the board or page opens; resets the progress if need be
    bool hasOpenedAgain(const PlayerEventEntity& progress) const;    // whether the event has restarted meanwhile
    const PlayerEventEntity* getPlayerEventInfo(int eventId) const;  // null: the player has never visited the event
    PlayerEventEntity& getProgress(int eventId);                     // the player's progress, to be changed
    // Whether the player has ever visited the event.
    bool hasInitializedCurrPlayerEventData(int eventId) const { return getPlayerEventInfo(eventId); }
    void savePlayerEventInfo() { _progress.save(); }  // saves the player's progress in all events
    void reloadProgress(int eventId);                 // undoes what has changed in the progress since the last save
    void setUserName(const std::string& name);        // sets the player's name in the rankings of all events
    bool markRulesSeen(int eventId);  // stores that the player has seen the rules; false: had seen them before
    void countRound(int eventId);     // called when the party passes the board's start: counts the lap

    // ---- The party on event boards. Its order and clothes may differ from the ordinary board's ----
    void initPlayerEventCharaList();  // copies the ordinary board's party if there is none yet
    const std::vector<PlayerEventCharaEntity>& getPlayerEventCharaInfo() const { return _party; }
    void setPlayerEventCharaInfo(const std::vector<PlayerEventCharaEntity>& party) { _party = party; }
    void savePlayerEventCharaInfoList();  // stores the party

    // ---- The board that is played ----
    void enterBoard(int eventId);  // call when the player comes to this event's board or, with 0, to the ordinary one
    // The event whose board the player is on, or 0. Stays set when the event ends during a turn, or in the background.
    int getPlayedEventId() const { return _playedEvent; }
    bool getIsEventMapMode() const { return _playedEvent != 0; }  // whether the player is on an event's board
    bool isPlaying(int eventId) const;  // whether the player is on the event's board, in its latest opening
    // Returns to the ordinary board and its party if the event has ended. Call before the player changes the party.
    void leaveBoardIfClosed();

    // ---- How the open board is drawn ----
    enum class MapParamType {
        SpriteSheets = 1,
        FirstSquareTile,
        FirstNativeAdTile,
        TunnelDummyTile,
        NominalTile,
        SymbolTiles,
        ValidTiles,
        Buildings,
        GroundColor,
    };
    void initMapParam(int eventId);                                     // loads how this event's board is drawn
    EventMapParamEntity getMapParamInfo(MapParamType type) const;       // how a part of the open board is drawn
    std::vector<EventMapParamEntity> getBuildingParamInfoList() const;  // the buildings on the board

    // ---- Stories ----
    std::optional<EventStoryEntity> getEventStoryInfo(int storyId) const;
    std::vector<EventStoryEntity> getEventStoryInfoList(int eventId) const;
    std::string getEventStoryBGM(int storyId) const;  // the music that is played with the story
    std::string getStoryPicture(int storyId) const;   // the story's picture in the gift box; "": none
    // Returns whether the event's opening story has still to be shown. If so, the story's scene tells it next, and
    // returns to `returnTo`.
    bool prepareFirstStory(int eventId, SceneType returnTo);
    // Calls prepareFirstStory() and then `onStory`, which has to open the story's scene, or `onNoStory`. Without an
    // event (0) nothing happens.
    void moveToEventStoryIfNeed(int eventId, SceneType returnTo, const std::function<void()>& onStory,
                                const std::function<void()>& onNoStory);

    // ---- Event items ----
    int getBaseEarnings(int eventId, int steps) const;  // how many items the party gets after so many steps
    double getAddItemCountFactor() const;               // what event furniture in the rooms adds: 0.1 is 10 %
    int getBonusEarnings(int base) const;               // how many items event furniture adds to `base`
    std::string getAddItemCountFactorString() const;    // what event furniture adds, in per cent; "": nothing
    // The bonus that this room item brings as event furniture; nullopt: none.
    std::optional<EventFurnitureEntity> getEventFactorInfo(MakeOverItemType type, int itemId) const;
    // Adds a line about this bonus to `comment`, the item's description.
    std::string getEventFactorComment(MakeOverItemType type, int itemId, const std::string& comment) const;
    enum class AddScoreType { Play = 1, Gift = 2 };  // tells where items come from, which makes no difference
    // Gives the player event items. Returns false, and gives none, if no event is open.
    bool addItemCount(int eventId, int base, int bonus, AddScoreType = AddScoreType::Play);
    int getRoundReward(int eventId);  // how many event items the last lap of the board gives

    // ---- Rewards for event items: each is earned when the player reaches its number of items ----
    std::vector<EventItemRewardDTO> getEventItemRewardList(int eventId) const;  // all rewards of the event
    void earnEventItemRewardIfNeeded(int eventId);  // grants the rewards that the player has reached
    // The rewards that were granted, but not shown to the player yet.
    std::vector<EventItemRewardDTO> getUnshownEarnedEventItemRewardList(int eventId);
    // Stores that the player was shown this reward and all before it.
    void updateLastShowneEarnedEventItemRewardId(int eventId, int rewardId);

    // ---- Gifts that the player takes from the gift box ----
    void recieveItemFromGift(int eventId, int count);  // gives the event items, if the event is still running
    void recieveStoryFromGift(int storyId);            // unlocks the event's story
    // Gives the player doll tickets, as the reward for a rank.
    void recieveRankRewardFromGift(int eventId, int tickets) { dolls.addDollTickets(eventId, tickets, 0); }
    // Gives the player doll tickets that replace lost ones.
    void recieveCompensationRankRewardFromGift(int eventId, int tickets) {
        dolls.addDollTickets(eventId, tickets, tickets);
    }

    // ---- The ranking, and the exchange for the doll tickets that it earns ----
    EventRanking ranking;
    DollExchange dolls;
    using RankingList = EventRanking::RankingList;
    void sendCurrUserName(int eventId) { ranking.sendCurrUserName(eventId); }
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
    PlayerEventEntity* findProgress(int eventId);                // null: the player has never visited the event
    int getLatestOpening(int eventId, std::int64_t time) const;  // when it last opened, as 20240131; 0: runs only once
    void beginEvent(int eventId);  // called on the first visit to each opening of the event
    // Begins the player's progress in the event from the start.
    void resetProgress(int eventId, int opening, const PlayerEventEntity* before);
    // The progress with which an opening of the event begins. `before`: the progress in the last one, or null.
    PlayerEventEntity makeProgress(int eventId, int opening, const PlayerEventEntity* before) const;
    void correctOpeningDay(PlayerEventEntity& progress);  // adds the day of the opening to saves of older versions
    void repairMovedEvent(PlayerEventEntity& progress);   // moves the party to the new board of event 13
    void logParticipation(int eventId);                   // tells the server, once, that the player takes part
    void saveEventItemReward(const std::vector<EventItemRewardDTO>& rewards);  // grants the rewards

    PlayerTableCache<PlayerEventEntity> _progress;
    std::vector<PlayerEventCharaEntity> _party;
    int _playedEvent = 0, _playedOpening = 0;
    std::vector<EventMapV2ParamEntity> _mapParams;
};
