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
// An event may be open again and again, as on each weekend. Then each opening has its own progress and ranking.
class EventService : public engine::Ref {
public:
    bool init() override;

    // ---- Which event is open; 0 is none ----
    int getOpenEventId() const;
    bool isEventMapOpen(int eventId) const;
    bool isRunning(int eventId) const;    // its period has begun and not ended; another event's board may be open
    bool isPostponed(int eventId) const;  // its start was moved into the future, after the player had taken part
    bool isLatestEventMapOpen() const { return getOpenEventId() != 0; }
    int getEventIdDisplayedInMenu() const;  // the event whose doll exchange has opened last
    EventBaseEntity getEventInfo(int eventId) const;
    EventKind kindOf(int eventId) const { return getEventInfo(eventId).kind(); }
    void clearCacheData() {}                // nothing to do: an import of master data also updates them in memory
    EventWordParamEntity getWords() const;  // the texts that all events share
    std::vector<EventBannerEntity> getOpenBanners() const;  // in the order in which the menu shows them
    bool isEventMaintenance(int eventId) const { return kindOf(eventId).hasRanking && getEventMaintenanceInfo(); }
    std::optional<EventMaintenanceEntity> getEventMaintenanceInfo() const;

    // ---- The player's progress, stored with GameManager::savePlayerData() ----
    // Call before an event's board or page opens. Resets the progress when a recurring event has started again.
    void cachePlayerEventInfo(int eventId);
    bool hasOpenedAgain(const PlayerEventEntity& progress) const;    // it has restarted since the last visit
    const PlayerEventEntity* getPlayerEventInfo(int eventId) const;  // null before the first visit
    PlayerEventEntity& getProgress(int eventId);  // to be changed in place, in an event that the player has visited
    bool hasInitializedCurrPlayerEventData(int eventId) const { return getPlayerEventInfo(eventId); }
    void savePlayerEventInfo() { _progress.save(); }
    void reloadProgress(int eventId);           // undoes all changes since the last save
    void setUserName(const std::string& name);  // in all events, since the ranking service knows only one
    bool markRulesSeen(int eventId);            // false: the player had seen the event's rules before
    void countRound(int eventId);               // called when the party passes the board's start

    // ---- The party, as it stands on event boards ----
    void initPlayerEventCharaList();
    const std::vector<PlayerEventCharaEntity>& getPlayerEventCharaInfo() const { return _party; }
    void setPlayerEventCharaInfo(const std::vector<PlayerEventCharaEntity>& party) { _party = party; }
    void savePlayerEventCharaInfoList();

    // ---- The board that is played ----
    void enterBoard(int eventId);  // 0: the ordinary board
    // The event whose board is open, or 0. It stays set when the event ends during a turn, or while the app is in the
    // background.
    int getPlayedEventId() const { return _playedEvent; }
    bool getIsEventMapMode() const { return _playedEvent != 0; }
    bool isPlaying(int eventId) const;  // false, too, when the event has opened again since enterBoard()
    // Returns to the ordinary board and its party if the event has ended. Call before the player changes the party.
    void leaveClosedBoard();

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
    void initMapParam(int eventId);
    EventMapParamEntity getMapParamInfo(MapParamType type) const;
    std::vector<EventMapParamEntity> getBuildingParamInfoList() const;

    // ---- Stories ----
    std::optional<EventStoryEntity> getEventStoryInfo(int storyId) const;
    std::vector<EventStoryEntity> getEventStoryInfoList(int eventId) const;
    std::string getEventStoryBGM(int storyId) const;
    std::string getStoryPicture(int storyId) const;  // for the gift box; "": none
    // Whether the event's opening story has still to be shown. If so, makes it the next story, which then leads to
    // `returnTo`.
    bool prepareFirstStory(int eventId, SceneType returnTo);
    // The same, where `onStory` moves to the story's scene. Without an event nothing happens.
    void moveToEventStoryIfNeed(int eventId, SceneType returnTo, const std::function<void()>& onStory,
                                const std::function<void()>& onNoStory);

    // ---- Event items ----
    int getBaseEarnings(int eventId, int steps) const;
    double getAddItemCountFactor() const;  // the bonus from event furniture in the rooms: 0.1 is 10 %
    int getBonusEarnings(int base) const;
    std::string getAddItemCountFactorString() const;  // in per cent; "" when it adds nothing
    std::optional<EventFurnitureEntity> getEventFactorInfo(MakeOverItemType type, int itemId) const;
    std::string getEventFactorComment(MakeOverItemType type, int itemId, const std::string& comment) const;
    enum class AddScoreType { Play = 1, Gift = 2 };  // where a gain comes from; all count alike
    bool addItemCount(int eventId, int base, int bonus, AddScoreType = AddScoreType::Play);  // false: no event is open
    int getRoundReward(int eventId);  // the items for a lap of the board; more for each lap, up to a limit

    // ---- Rewards for event items: each is earned when the player reaches its number of items ----
    std::vector<EventItemRewardDTO> getEventItemRewardList(int eventId) const;
    void earnEventItemRewardIfNeeded(int eventId);
    std::vector<EventItemRewardDTO> getUnshownEarnedEventItemRewardList(int eventId);
    void updateLastShowneEarnedEventItemRewardId(int eventId, int rewardId);

    // ---- Gifts that the player takes from the gift box ----
    void recieveItemFromGift(int eventId, int count);  // does nothing when the event is not running
    void recieveStoryFromGift(int storyId);
    void recieveRankRewardFromGift(int eventId, int tickets) { dolls.addDollTickets(eventId, tickets, 0); }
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
    int getLatestOpening(int eventId, std::int64_t time) const;
    void beginEvent(int eventId);
    PlayerEventEntity makeProgress(int eventId, int opening, const PlayerEventEntity* before) const;
    void correctOpening(PlayerEventEntity& progress);
    void repairMovedEvent(PlayerEventEntity& progress);
    void logParticipation(int eventId);
    void saveEventItemReward(const std::vector<EventItemRewardDTO>& rewards);

    PlayerTableCache<PlayerEventEntity> _progress;
    std::vector<PlayerEventCharaEntity> _party;
    int _playedEvent = 0, _playedOpening = 0;
    std::vector<EventMapV2ParamEntity> _mapParams;
};
