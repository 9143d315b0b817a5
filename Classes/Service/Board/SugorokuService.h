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
#include "Service/Board/Road.h"
#include "Service/Board/Squares.h"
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

// What the end of a trip has brought the party. Its members are as they were before, since the screen fills their bars.
struct GoalReport {
    int tickets = 0, experience = 0;
    std::vector<CharaDTO> party = {};
    std::map<CharaType, std::vector<ExpBarActionInfo>> bars = {};  // of those who travelled
    std::map<CharaType, std::vector<TripRewardEntity>> levelRewards = {};
};

// The rules of the board: dice and how they come back, steps and trip levels, destinations, the party's order and
// place, and what the squares give.
class SugorokuService : public engine::Ref {
public:
    // ---- Dice: time, videos, gold and silver dice refill the stock; only squares may exceed its maximum ----
    bool canThrowDice() const;
    bool isMaxDiceCount() const;
    void decreaseDiceCount();
    void updateDiceCountRecoveryTime();  // adds the dice that have recovered by the server's time
    void increaseDiceCount(int count);
    void recoverDiceCount(int count);  // moves the recovery clock on by `count` intervals
    void recoverDiceCountMax();
    // These answer false, and spend nothing, when the stock is full by now.
    bool earnVideoDice();  // for one of the day's videos, or the ad shown instead
    bool useGoldDice();
    bool useSilverDice(int count);  // or fewer, if they fill the stock
    void earnGoldDice(int count);
    void earnSilverDice(int count);
    PlayerDiceEntity getDice() const;      // the gold and silver ones
    int getUsableSilverDiceCount() const;  // as many as it takes to fill the stock
    CommonDiceSquareEntity getDiceRecoveryInfoAtSquare() const;

    // ---- Steps, experience and trip levels ----
    void saveStepCount(int steps);  // despite its name, leaves storing to the next savePlayerData()
    void resetCurrSteps();
    int getEarnedExp() const;  // for the steps since the last goal
    std::vector<ExpBarActionInfo> updateCharaExp(CharaType chara, int exp);
    bool isSomeCharaLevelUp() const { return !_levelUps.empty(); }
    // Grants the rewards of the new levels, each level once, and returns them.
    std::map<CharaType, std::vector<TripRewardEntity>> getTripLvRewardTextList();
    std::vector<TripRewardEntity> getCharaRewardList(CharaType chara) const;
    std::string getLevelUpHintText(const CharaDTO& chara) const;

    // ---- Destinations ----
    static constexpr int tutorialDestination = 12;
    void setDestId(int id);  // also dispatches GameEvent::onDecideDest
    void resetDestId();      // ends the trip: also counts the goal, and lets the board ask for a review
    // Despite its name: true while no destination is drawn, or when it has vanished from the tables.
    bool isDecidedDestId() const;
    bool isGoal(int destinationId) const;
    int getGoalAreaId() const;
    std::string getDestName() const;
    std::vector<DestinationEntity> getDestList(std::size_t count) const;  // for the roulette
    DestinationEntity getDestInfo(int destinationId) const;               // blank for an unknown id; likewise an area
    AreaEntity getAreaInfo(int areaId) const;
    std::string getTmxFileName(int areaId) const;
    std::string getAreaName(int areaId) const;
    int getTicketCount() const;  // the tickets that the destination gives
    void increaseTicket(int count);
    // Gives the party all that its trip has earned. StoryInvokeService::arriveAtGoal() stores it once the player has
    // seen it: a game that is killed meanwhile begins the arrival anew.
    GoalReport reachGoal();
    bool canStartGoalStory() const;
    int getReachedDestCount() const;
    int getAllStoryReleasedDestCount() const;

    // ---- The party ----
    std::vector<CharaDTO> getCharaListInCharaSelect() const;
    std::vector<CharaDTO> getCharaListInSugoroku() const;
    std::vector<PlayerEventCharaEntity> getEventCharaListInCharaSelect() const;
    std::vector<PlayerEventCharaEntity> getCharaListInEventSugoroku() const;
    std::vector<int> getTravellers() const;  // the ids of the party on the current board, the leader first
    bool isResting(int charaId) const;       // a traveller who is not among them
    CharaType getLeadCharaType() const;
    int getSelectedClothesId(CharaType chara) const;
    // The character selection undoes its changes by these. keep...() pushes a copy of the party on a stack, since one
    // such screen may lead to another.
    void keepPrevPlayerInfo();
    void acceptPlayerInfo();                             // makes all copies equal to the current party
    void acceptClothes(CharaType chara, int clothesId);  // no rewind takes these off again
    void rewindPrevPlayerInfo();

    // Where the party stands. These save...() functions leave storing to the next savePlayerData(), too.
    IntVec2 getCaravanPos() const;
    CaravanDirection getCaravanDir() const;
    void setCaravanPos(IntVec2 position);
    void saveCaravanInfo(IntVec2 position, CaravanDirection direction);
    void saveCaravanInfo(int areaId, IntVec2 position, CaravanDirection direction);
    IntVec2 getEventCaravanPos(int eventId) const;
    CaravanDirection getEventCaravanDir(int eventId) const;
    void setEventCaravanPos(int eventId, IntVec2 position);
    void saveEventCaravanInfo(int eventId, IntVec2 position, CaravanDirection direction);

    // Undoes the unfinished turn on an event's board, if there is one, as if the game had been killed.
    void undoTurn(int eventId);

    // ---- Squares ----
    bool canFireCharaMysteryEffect(GimmickGID gid) const;  // true when the square's character leads the party
    bool canFireSquareEffect(GimmickGID gid) const;
    enum class LuckySquareType { Given, Drawn };
    enum class EventItemSquareType { Given, Drawn, Video };
    LuckySquareEntity getLuckySquareInfo(LuckySquareType type) const;
    EventSquareEntity getEventItemSquareInfo(int eventId, EventItemSquareType type) const;
    // Draws a mystery square's effect. `ownWeights` are those of this square, by effect, and override the usual ones.
    MysterySquareEntity getMysterySquareInfo(GimmickGID gid, bool isAtJunction, bool isLastStep,
                                             const engine::Value::Map& ownWeights) const;

    // ---- The rewards of squares: each grants one, saves, and returns what to show ----
    SquareReport earnLuckyMoney(int earnings);  // `earnings` times lucky_square_factor
    SquareReport earnLuckyFind();
    SquareReport earnDiceAtSquare();
    void earnMysteryMoney(const MysterySquareEntity& effect);
    // Grants `base` times the event's item_count_factor, plus the furniture bonus; nothing during maintenance.
    SquareReport earnEventItems(int eventId, int base);
    SquareReport earnEventFind(int eventId);
    SquareReport earnRoundReward(int eventId);
    // The offer stays valid until the next one, since a video may end after the player has moved on. It pays once.
    SquareReport offerVideoItems(int eventId, int base);
    void earnVideoItems();
    std::optional<SquareReport> takeVideoReport() { return std::exchange(_videoReport, {}); }  // what it paid
    // The leader's apology for a video that could not be played.
    SquareReport getVideoFailedReport() const;
    std::optional<SquareReport> getVideoFailedReport(int eventId, int base, const std::string& kind) const;

    // ---- The board that is played; the next start also leads to it ----
    void enterBoard(int eventId);  // 0: the land's

    // ---- What stands on the board ----
    static constexpr int sdkAdCount = 2;
    int getNativeAdCount();  // sdkAdCount, less one for each ad building of the master data
    std::optional<AdBuildingEntity> getAdBuildingInfo(int slot) const;
    std::optional<std::string> getBgCsb(int group) const;

private:
    bool hasRoomForDice();

    struct VideoOffer {
        int eventId, base;
    };
    struct Parties {
        std::vector<CharaDTO> own;
        std::vector<PlayerEventCharaEntity> ofEvent;
    };

    void addTripLvReward(const std::vector<TripRewardEntity>& rewards);

    std::map<CharaType, std::pair<int, int>> _levelUps;  // from, to
    std::vector<Parties> _previousParties;
    std::optional<int> _nativeAdCount;
    std::optional<VideoOffer> _videoOffer;
    std::optional<SquareReport> _videoReport;
};
