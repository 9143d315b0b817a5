#pragma once
#include "DataModel/Board/AdBuildingEntity.h"
#include "DataModel/Board/AreaEntity.h"
#include "DataModel/Board/CommonDiceSquareEntity.h"
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Board/LuckySquareEntity.h"
#include "DataModel/Board/MysterySquareEntity.h"
#include "DataModel/Board/PlayerDiceEntity.h"
#include "DataModel/Board/SquareReport.h"
#include "DataModel/Board/TripRewardEntity.h"
#include "DataModel/Event/EventSquareEntity.h"
#include "DataModel/Event/PlayerEventCharaEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "Element/Sugoroku/GimmickGID.h"
#include "Element/Sugoroku/Road.h"
#include "GameEvents.h"
#include "engine/base/Ref.h"
#include "engine/base/Value.h"
#include <map>
#include <optional>

// One step of a bar that fills with experience: the level that it shows, how full it gets, and how much that took.
struct ExpBarActionInfo {
    int level;
    float fill;
    int amount;
    bool operator==(const ExpBarActionInfo&) const = default;
};

// The rules of the board: dice and how they come back, steps and trip levels, destinations, the party's order and
// place, and what the squares give.
class SugorokuService : public engine::Ref {
public:
    // ---- Dice: the stock fills up by itself until it is full; other gains may go beyond ----
    bool canThrowDice() const;
    bool isMaxDiceCount() const;
    void decreaseDiceCount();
    void updateDiceCountRecoveryTime();  // lets the clock's dice in
    void increaseDiceCount(int count);
    void recoverDiceCount(int count);  // as if so many had had their time
    void recoverDiceCountMax();
    void earnVideoDice();  // for one of the day's videos, or what took its place
    void useGoldDice();
    void useSilverDice(int count);
    void earnGoldDice(int count);
    void earnSilverDice(int count);
    PlayerDiceEntity getDice() const;      // the gold and silver ones
    int getUsableSilverDiceCount() const;  // for which the stock has room
    CommonDiceSquareEntity getDiceRecoveryInfoAtSquare() const;

    // ---- Steps, experience and trip levels ----
    void saveStepCount(int steps);
    void resetCurrSteps();
    int getEarnedExp() const;  // for the steps since the last goal
    std::vector<ExpBarActionInfo> updateCharaExp(CharaType chara, int exp);
    bool isSomeCharaLevelUp() const { return !_levelUps.empty(); }
    // Grants what the new levels bring, and tells it; each level once.
    std::map<CharaType, std::vector<TripRewardEntity>> getTripLvRewardTextList();
    std::vector<TripRewardEntity> getCharaRewardList(CharaType chara) const;
    std::string getLevelUpHintText(const CharaDTO& chara) const;

    // ---- Destinations ----
    static constexpr int tutorialDestination = 12;
    void setDestId(int id);        // and tells GameEvent::onDecideDest
    void resetDestId();            // at the goal
    bool isDecidedDestId() const;  // one has still to be drawn
    bool isGoal(int destinationId) const;
    int getGoalAreaId() const;
    std::string getDestName() const;
    std::vector<DestinationEntity> getDestList(std::size_t count) const;  // for the roulette
    DestinationEntity getDestInfo(int destinationId) const;               // blank when there is none, as is an area
    AreaEntity getAreaInfo(int areaId) const;
    std::string getTmxFileName(int areaId) const;
    std::string getAreaName(int areaId) const;
    int getTicketCount() const;  // that the destination gives
    void increaseTicket(int count);
    int earnGoalTickets();  // and tells how many; they are stored with the rest of the goal
    bool canStartGoalStory() const;
    int getReachedDestCount() const;
    int getAllStoryReleasedDestCount() const;

    // ---- The party ----
    std::vector<CharaDTO> getCharaListInCharaSelect() const;
    std::vector<CharaDTO> getCharaListInSugoroku() const;
    std::vector<PlayerEventCharaEntity> getEventCharaListInCharaSelect() const;
    std::vector<PlayerEventCharaEntity> getCharaListInEventSugoroku() const;
    CharaType getLeadCharaType() const;
    int getSelectedClothesId(CharaType chara) const;
    // What the character selection changes can be taken back.
    void keepPrevPlayerInfo();
    void rewindPrevPlayerInfo();

    IntVec2 getCaravanPos() const;
    void setCaravanPos(IntVec2 position);
    void saveCaravanInfo(IntVec2 position, CaravanDirection direction);
    void saveCaravanInfo(int areaId, IntVec2 position, CaravanDirection direction);
    IntVec2 getEventCaravanPos(int eventId) const;
    void setEventCaravanPos(int eventId, IntVec2 position);
    void saveEventCaravanInfo(int eventId, IntVec2 position, CaravanDirection direction);

    // ---- Squares ----
    bool canFireCharaMysteryEffect(GimmickGID gid) const;  // its character leads the party
    bool canFireSquareEffect(GimmickGID gid) const;
    enum class LuckySquareType { Given, Drawn };
    enum class EventItemSquareType { Given, Drawn, Video };
    LuckySquareEntity getLuckySquareInfo(LuckySquareType type) const;
    EventSquareEntity getEventItemSquareInfo(int eventId, EventItemSquareType type) const;
    // `weights` are the square's own, by effect, in place of the usual ones.
    MysterySquareEntity getMysterySquareInfo(GimmickGID gid, bool isAtJunction, bool isLastStep,
                                             const engine::Value::Map& weights) const;

    // ---- What squares give: each grants it, saves, and answers what the player is told ----
    SquareReport earnLuckyMoney(int earnings);  // as the square says, times the factor
    SquareReport earnLuckyFind();
    SquareReport earnDiceAtSquare();
    void earnMysteryMoney(const MysterySquareEntity& effect);
    // So many times the event's own number, and more for its furniture. Nothing while it is in maintenance.
    SquareReport earnEventItems(int eventId, int base);
    SquareReport earnEventFind(int eventId);
    SquareReport earnRoundReward(int eventId);
    // An offer holds until the next one, since a video may end after the player has gone on. It pays once.
    SquareReport offerVideoItems(int eventId, int base);
    std::optional<SquareReport> earnVideoItems();
    // The leader is sorry for a video that did not come. With event items only the kind "I" has words.
    SquareReport getVideoFailedReport() const;
    std::optional<SquareReport> getVideoFailedReport(int eventId, int base, const std::string& kind) const;

    // ---- What stands on the board ----
    static constexpr int sdkAdCount = 2;
    int getNativeAdCount();  // of the network's billboards; each building of the master data takes one away
    std::optional<AdBuildingEntity> getAdBuildingInfo(int slot) const;
    std::optional<std::string> getBgCsb(int group) const;

private:
    struct VideoOffer {
        int eventId, base;
    };

    void addTripLvReward(const std::vector<TripRewardEntity>& rewards);

    std::map<CharaType, std::pair<int, int>> _levelUps;  // from, to
    std::vector<int> _levelPosters;                      // won at this goal, and given at its end
    std::vector<CharaDTO> _previousParty;
    std::vector<PlayerEventCharaEntity> _previousEventParty;
    std::optional<int> _nativeAdCount;
    std::optional<VideoOffer> _videoOffer;
};
