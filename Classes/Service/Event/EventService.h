#pragma once
#include "DataModel/Event/EventBannerEntity.h"
#include "DataModel/Event/EventBaseEntity.h"
#include "DataModel/Event/EventExchangeClothesDTO.h"
#include "DataModel/Event/EventExchangeItemDTO.h"
#include "DataModel/Event/EventFurnitureEntity.h"
#include "DataModel/Event/EventItemRewardDTO.h"
#include "DataModel/Event/EventMaintenanceEntity.h"
#include "DataModel/Event/EventMapV2ParamEntity.h"
#include "DataModel/Event/EventRankRewardEntity.h"
#include "DataModel/Event/EventStoryEntity.h"
#include "DataModel/Event/EventWordParamEntity.h"
#include "DataModel/Event/PlayerEventCharaEntity.h"
#include "DataModel/Event/PlayerEventEntity.h"
#include "DataModel/Event/ReceiptInfoEntity.h"
#include "DataModel/PlayerTableCache.h"
#include "SceneType.h"
#include "engine/base/Ref.h"
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <utility>

// Events: for some weeks the party collects event items on a special board or in a dungeon. The items earn rewards and
// a rank; the rank earns doll tickets, which buy clothes and dolls once the event is over.
class EventService : public engine::Ref {
public:
    bool init() override;

    // ---- Which event is open; 0 is none ----
    int getOpenEventId() const;
    bool isEventMapOpen(int eventId) const;
    bool isLatestEventMapOpen() const { return getOpenEventId() != 0; }
    int getEventIdDisplayedInMenu() const;
    EventBaseEntity getEventInfo(int eventId) const;
    void clearCacheData() {}                // the events change only by an import, which also renews them in memory
    EventWordParamEntity getWords() const;  // the texts of all events
    bool isMiniEvent(int eventId) const;    // a mini event has no ranking
    std::vector<EventBannerEntity> getOpenBanners() const;  // in the order in which they take turns
    bool isEventMaintenance() const { return getEventMaintenanceInfo().has_value(); }
    std::optional<EventMaintenanceEntity> getEventMaintenanceInfo() const;

    // ---- The player's progress, changed in place and stored with GameManager::savePlayerData() ----
    PlayerEventEntity& getPlayerEventInfo(int eventId);  // creates the progress on the first call
    bool hasInitializedCurrPlayerEventData(int eventId) const;
    // Call on the way to an event's board or page. A weekly event begins anew with each opening.
    void cachePlayerEventInfo(int eventId);
    void savePlayerEventInfo() { _progress.save(); }
    void sendCurrUserName(int eventId);  // sends it to the ranking service
    void rename(int eventId, const std::string& name);
    bool takeFirstSightOfRules(int eventId);  // true only the first time, for each event
    void countRound(int eventId);             // the party has passed the start

    // ---- The party, as it stands on event boards ----
    void initPlayerEventCharaList();
    const std::vector<PlayerEventCharaEntity>& getPlayerEventCharaInfo() const { return _party; }
    void setPlayerEventCharaInfo(const std::vector<PlayerEventCharaEntity>& party) { _party = party; }
    void savePlayerEventCharaInfoList();
    bool getIsEventMapMode() const { return _isEventMapMode; }  // an event's board is the one being played
    void setIsEventMapMode(bool isEventMapMode) { _isEventMapMode = isEventMapMode; }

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
    std::string getEventStoryBGM(int eventStoryId) const;
    // An event begins with a story, told once; `onStory` moves to its scene. Without an event nothing happens.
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
    int getRoundReward(int eventId);  // grows with the laps completed, up to a limit
    int prevEventItemCount = 0;       // the count before the last gain, for screens that count up

    // ---- Rewards for event items: each comes when its number of items is reached ----
    std::vector<EventItemRewardDTO> getEventItemRewardList(int eventId) const;
    void earnEventItemRewardIfNeeded(int eventId);
    std::vector<EventItemRewardDTO> getUnshownEarnedEventItemRewardList(int eventId);
    void updateLastShowneEarnedEventItemRewardId(int eventId, int rewardId);

    // ---- Out of the gift box ----
    bool canRecieveItemFromGift(int eventId) const;  // only while the event runs
    void recieveItemFromGift(int eventId, int count);
    void recieveStoryFromGift(int storyId);
    void recieveRankRewardFromGift(int eventId, int tickets) { addDollTickets(eventId, tickets, 0); }
    void recieveCompensationRankRewardFromGift(int eventId, int tickets) { addDollTickets(eventId, tickets, tickets); }

    // ---- The ranking. Callbacks come later, or never; clearCB() cancels all pending ones ----
    struct RankingList {  // one row of a ranking
        int rank = 0;
        std::string name;
        int score = 0;
        std::string uid;
    };
    using RankInfoCB = std::function<void(const RankingList&)>;
    using RankListCB = std::function<void(const std::vector<RankingList>&)>;
    void getRank(int eventId, RankInfoCB done);              // the player's own rank
    void adoptPlace(int eventId, const RankingList& place);  // takes over the name, and the score if that is higher
    void getRankingListTop(int eventId, RankListCB done);
    void getRankingListSelf(int eventId, RankListCB done);  // the player's neighbours
    void clearCB();
    bool isRankingCollecting(int eventId) const;  // the event is over, but the ranks may still change
    bool validateEventUserName(const std::string& name) const;
    std::vector<EventRankRewardEntity> getEventRankRewardList(int eventId) const;
    // Puts the rank's reward into the gift box. With Receive::Now it is received at once, and no screen shows it.
    enum class Receive { Later, Now };
    void earnDollTicket(int eventId, int rank, Receive when);
    // Returns the final rank's reward once, for the screen that shows it.
    std::optional<EventRankRewardEntity> takeRankReward() { return std::exchange(_untoldRankReward, std::nullopt); }

    // ---- Doll tickets ----
    std::vector<EventBaseEntity> getEventInfoOnExchange() const;  // the latest first
    // The period for receiving and spending its tickets.
    std::optional<ReceiptInfoEntity> getReceiptInfo(int eventId) const;
    std::string getDollExchangeLimitTerm(int eventId) const;     // "" when the exchange has no end
    std::optional<long> getDollExchangeDays(int eventId) const;  // from the event's end to that of the exchange
    std::vector<EventExchangeClothesDTO> getEventExchangeClothesList(int eventId) const;
    std::vector<EventExchangeItemDTO> getEventExchangeFurnitureList(int eventId) const;
    enum class DollSize { Large, Small };
    // False: too few tickets, or the clothes are the player's already.
    bool exchangeClothes(const EventExchangeClothesDTO& offer);
    bool exchangeDoll(const EventExchangeItemDTO& offer, DollSize size);
    void recoverDollTicketIfNeeded(int eventId);  // restores tickets that older builds lost
    // Set to false when the dolls were recounted or tickets restored; the next board then tells the player.
    bool validateDollCountResult = true, validateDollTicketShortage = true;
    void validateDollCount();  // at the start; ends with GameEvent::validateDollTicketCount

private:
    static constexpr const char* usualUserName = "ころもん";

    PlayerEventEntity* findProgress(int eventId);
    void beginEvent(int eventId, int opening);
    void setUserName(const std::string& name);
    std::string rankingOf(int eventId);
    void repairMovedEvent(PlayerEventEntity& progress);
    void logParticipation(int eventId);

    void saveEventItemReward(const std::vector<EventItemRewardDTO>& rewards);
    void sendRankingScore(int eventId);

    void askRank(int eventId, RankInfoCB done);
    void onGetRankingList(int eventId, const std::string& answer, const RankInfoCB& done);
    void earnDollTicketIfNeeded(int eventId, int rank);
    void recieveRankReward(int giftId);

    static bool isNeedRecoverDollTicket(const PlayerEventEntity& progress) const;
    void addDollTickets(int eventId, int tickets, int compensation);
    template <class Give> bool exchange(int eventId, int price, const std::string& item, Give give);

    PlayerTableCache<PlayerEventEntity> _progress;
    std::set<int> _prepared;  // events that cachePlayerEventInfo() has seen in this run
    std::vector<PlayerEventCharaEntity> _party;
    bool _isEventMapMode = false;
    std::optional<EventRankRewardEntity> _untoldRankReward;
    std::vector<EventMapV2ParamEntity> _mapParams;
    // A token for the pending ranking callbacks; clearCB() replaces it.
    std::shared_ptr<void> _audience = std::make_shared<char>();
};
