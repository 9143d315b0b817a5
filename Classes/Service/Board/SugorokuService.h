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

// A step in the animation of an experience bar: one for each new level.
struct ExpBarActionInfo {
    int level;
    float fill;  // from 0 to 1
    int amount;  // the experience that this step adds
    bool operator==(const ExpBarActionInfo&) const = default;
};

struct GoalReport {
    int tickets = 0, experience = 0;
    std::vector<CharaDTO> party = {};  // all characters, as they were before the experience was given
    std::map<CharaType, std::vector<ExpBarActionInfo>> bars = {};
    std::map<CharaType, std::vector<TripRewardEntity>> levelRewards = {};
};

// The rules of the board game.
class SugorokuService : public engine::Ref {
public:
    // ---- Dice. They recover with time, and by videos, gold and silver dice, up to a maximum. Only squares can give
    // more dice than that ----
    bool canThrowDice() const;
    bool isMaxDiceCount() const;
    void decreaseDiceCount();
    void updateDiceCountRecoveryTime();
    void increaseDiceCount(int count);  // even beyond the maximum
    // These two functions only shorten the wait: the next updateDiceCountRecoveryTime() adds the dice.
    void recoverDiceCount(int count);
    void recoverDiceCountMax();
    // These three functions return false, and use nothing up, when the player already has the maximum of dice.
    bool grantDiceForVideo();
    bool useGoldDice();             // refills the ordinary dice to the maximum
    bool useSilverDice(int count);  // spends no more than getUsableSilverDiceCount()
    void earnGoldDice(int count);
    void earnSilverDice(int count);
    PlayerDiceEntity getDice() const;  // only gold and silver
    // No more than it takes to reach the maximum of dice.
    int getUsableSilverDiceCount() const;
    CommonDiceSquareEntity getDiceRecoveryInfoAtSquare() const;  // how many dice a square gives, at random

    // ---- Steps, experience and trip levels ----
    void saveStepCount(int steps);  // adds them to the trip's steps; the next savePlayerData() stores the sum
    void resetCurrSteps();
    int getEarnedExp() const;  // for the steps since the last goal
    std::vector<ExpBarActionInfo> updateCharaExp(CharaType chara, int exp);
    // Since the last call of getTripLvRewardTextList().
    bool isSomeCharaLevelUp() const { return !_levelUps.empty(); }
    using LevelRewards = std::map<CharaType, std::vector<TripRewardEntity>>;
    // Despite its name, also grants the rewards: for all levels reached since the last call.
    LevelRewards getTripLvRewardTextList();
    std::vector<TripRewardEntity> getCharaRewardList(CharaType chara) const;  // for all trip levels
    std::string getLevelUpHintText(const CharaDTO& chara) const;

    // ---- Destinations ----
    static constexpr int tutorialDestination = 12;
    void setDestId(int id);  // dispatches GameEvent::onDecideDest
    void resetDestId();      // also decides whether to ask the player for a review of the game
    // Despite its name, returns true if there is NO destination, or if the master data no longer has it.
    bool isDecidedDestId() const;
    bool isGoal(int destinationId) const;
    int getGoalAreaId() const;
    std::string getDestName() const;
    std::vector<DestinationEntity> getDestList(std::size_t count) const;
    DestinationEntity getDestInfo(int destinationId) const;  // blank for an unknown id
    AreaEntity getAreaInfo(int areaId) const;                // blank for an unknown id
    std::string getTmxFileName(int areaId) const;
    std::string getAreaName(int areaId) const;
    int getTicketCount() const;  // how many tickets the party gets at the destination
    void increaseTicket(int count);
    // Does not store the rewards: StoryInvokeService::arriveAtGoal() does so when the player has seen them all. If the
    // game is killed before, the party arrives at the goal again.
    GoalReport grantGoalRewards();
    bool canStartGoalStory() const;  // a town's story needs all six characters
    int getReachedDestCount() const;
    int getAllStoryReleasedDestCount() const;

    // ---- The party ----
    // All six characters, in the party's order. On an event's board, those who rest come last.
    std::vector<CharaDTO> getCharaListInCharaSelect() const;
    std::vector<PlayerEventCharaEntity> getEventCharaListInCharaSelect() const;
    // Only the characters who travel.
    std::vector<CharaDTO> getCharaListInSugoroku() const;
    std::vector<PlayerEventCharaEntity> getCharaListInEventSugoroku() const;
    std::vector<int> getTravellingIds() const;  // on the current board, the leader first
    bool isResting(int charaId) const;          // false if this is none of the six characters
    CharaType getLeadCharaType() const;
    int getSelectedClothesId(CharaType chara) const;  // on the present board
    // Each character selection begins with a copy of the party, so that the player can undo all changes. There may be
    // several copies, as one such screen can open another.
    void keepPrevPlayerInfo();
    void rewindPrevPlayerInfo();  // brings back the last copy, and removes it
    void acceptPartyChanges();    // so that no undo reverts the changes since the last copy
    void setClothesInUndoCopies(CharaType chara, int clothesId);

    // Despite names such as saveCaravanInfo(), these functions change the party's position in memory only. The next
    // savePlayerData() stores it.
    IntVec2 getCaravanPos() const;
    CaravanDirection getCaravanDir() const;
    void setCaravanPos(IntVec2 position);
    void saveCaravanInfo(IntVec2 position, CaravanDirection direction);
    void saveCaravanInfo(int areaId, IntVec2 position, CaravanDirection direction);
    IntVec2 getEventCaravanPos(int eventId) const;
    CaravanDirection getEventCaravanDir(int eventId) const;
    void setEventCaravanPos(int eventId, IntVec2 position);
    void saveEventCaravanInfo(int eventId, IntVec2 position, CaravanDirection direction);

    void undoTurn(int eventId);  // does nothing between two turns

    // ---- Squares ----
    // Some mystery squares work only for a party that a certain character leads.
    bool canFireCharaMysteryEffect(GimmickGID gid) const;  // true only for such a square, with the right leader
    bool canFireSquareEffect(GimmickGID gid) const;        // false only for such a square, with another leader
    enum class LuckySquareType { Given, Drawn };
    enum class EventItemSquareType { Given, Drawn, Video };
    LuckySquareEntity getLuckySquareInfo(LuckySquareType type) const;  // at random
    // How many event items a square gives, at random, and the text for them.
    EventSquareEntity getEventItemSquareInfo(int eventId, EventItemSquareType type) const;
    // Blank if no effect is possible.
    MysterySquareEntity getMysterySquareInfo(GimmickGID gid, bool isAtJunction, bool isLastStep,
                                             const engine::Value::Map& ownWeights) const;

    // ---- The rewards of squares. Each function gives the player a reward, saves, and returns what to show ----
    SquareReport grantLuckyMoney(int earnings);  // `earnings` times lucky_square_factor
    SquareReport grantRandomMoney();
    SquareReport grantRandomDice();
    void grantMysteryMoney(const MysterySquareEntity& effect);
    // These three functions also give a bonus for the event's furniture in the player's rooms. They give nothing while
    // the event is under maintenance.
    SquareReport grantEventItems(int eventId, int base);  // gives `base` items, times the event's item_count_factor
    SquareReport grantRandomEventItems(int eventId);
    SquareReport grantRoundReward(int eventId);
    // Some squares give event items for watching a video. The offer stays valid until the next one, as the video may
    // end when the party has left the square.
    SquareReport offerItemsForVideo(int eventId, int base);  // `base` times item_count_factor
    void grantItemsForVideo();                               // those of the last offer
    // What grantItemsForVideo() has given; returned only once.
    std::optional<SquareReport> takeVideoReport() { return std::exchange(_videoReport, {}); }
    SquareReport getVideoFailedReport() const;  // what the leader says when a video could not be played
    // What the leader says when a video that promised event items could not be played. Their number is `base` times
    // item_count_factor.
    SquareReport getMissedItemsReport(int eventId, int base) const;

    // Call this when a board is shown: the next start of the game returns to it. `eventId` is 0 for the main board.
    void enterBoard(int eventId);

    // ---- Scenery ----
    static constexpr int sdkAdCount = 2;  // the most billboards with ads of an ad network
    int getNativeAdCount();               // the present number; fixed until the game restarts
    std::optional<AdBuildingEntity> getAdBuildingInfo(int slot) const;  // a billboard with one of the game's own ads
    // The layout file for the weather over a board, such as snow; nullopt: none. `group`: the board's bg_effect_group.
    std::optional<std::string> getBgCsb(int group) const;

private:
    struct VideoOffer {
        int eventId, base;
    };
    struct Parties {
        std::vector<CharaDTO> mainParty;
        std::vector<PlayerEventCharaEntity> eventParty;
    };
    struct LevelUp {
        int oldLevel, newLevel;
    };

    void addGoldAndSilverDice(int gold, int silver);  // negative: takes dice away
    void noteLevelUp(CharaType chara, int oldLevel, int newLevel);
    LevelRewards findRewardsForNewLevels() const;
    void grantLevelRewards(const LevelRewards& rewards);
    void addTripLvReward(const std::vector<TripRewardEntity>& rewards);

    std::map<CharaType, LevelUp> _levelUps;  // whose rewards the player has not got yet
    std::vector<Parties> _previousParties;
    std::optional<int> _nativeAdCount;
    std::optional<VideoOffer> _videoOffer;
    std::optional<SquareReport> _videoReport;
};
