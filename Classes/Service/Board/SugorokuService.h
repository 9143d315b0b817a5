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

// One step of the animation of an experience bar. A bar that reaches the next level needs several steps.
struct ExpBarActionInfo {
    int level;   // the trip level that the bar shows
    float fill;  // how full the bar gets, from 0 to 1
    int amount;  // the experience that this step adds
    bool operator==(const ExpBarActionInfo&) const = default;
};

// What the party has earned by reaching the goal. The screen shows this to the player.
struct GoalReport {
    int tickets = 0, experience = 0;
    std::vector<CharaDTO> party = {};  // all characters, as they were before the experience was given
    std::map<CharaType, std::vector<ExpBarActionInfo>> bars = {};  // how the characters' experience bars move
    std::map<CharaType, std::vector<TripRewardEntity>> levelRewards = {};
};

// The rules of the board game: dice and their recovery, steps and trip levels, destinations, the party and its
// position, and the rewards of squares.
class SugorokuService : public engine::Ref {
public:
    // ---- Dice. They recover with time, and by videos, gold and silver dice, up to a maximum. Only squares can give
    // more dice than that ----
    bool canThrowDice() const;           // whether the player has a die left
    bool isMaxDiceCount() const;         // whether the player has so many dice that no more recover
    void decreaseDiceCount();            // uses one die up
    void updateDiceCountRecoveryTime();  // adds the dice that have recovered since the last call
    void increaseDiceCount(int count);   // adds dice from a square, even beyond the maximum
    // These two functions add no dice themselves. They only shorten the wait, and the next
    // updateDiceCountRecoveryTime() adds the dice.
    void recoverDiceCount(int count);  // lets `count` missing dice recover at once
    void recoverDiceCountMax();        // lets all missing dice recover at once
    // grantDiceForVideo(), useGoldDice() and useSilverDice() return false, and use nothing up, when the player already
    // has the maximum of dice.
    bool grantDiceForVideo();       // gives the player the dice for watching a video
    bool useGoldDice();             // uses up one gold die, which refills the player's ordinary dice to the maximum
    bool useSilverDice(int count);  // uses up `count` silver dice, but no more than it takes to reach the maximum
    void earnGoldDice(int count);
    void earnSilverDice(int count);
    PlayerDiceEntity getDice() const;  // the player's gold and silver dice
    // How many silver dice the player can spend: no more than it takes to reach the maximum of dice.
    int getUsableSilverDiceCount() const;
    CommonDiceSquareEntity getDiceRecoveryInfoAtSquare() const;  // picks at random how many dice a square gives

    // ---- Steps, experience and trip levels ----
    void saveStepCount(int steps);  // adds these steps to the trip's steps; the next savePlayerData() stores the sum
    void resetCurrSteps();          // sets the steps of a finished trip to 0
    int getEarnedExp() const;       // the experience for the steps since the last goal
    // Gives a character experience. Returns the steps for the animation of its experience bar.
    std::vector<ExpBarActionInfo> updateCharaExp(CharaType chara, int exp);
    // Whether any character has reached a new level since the last call of getTripLvRewardTextList().
    bool isSomeCharaLevelUp() const { return !_levelUps.empty(); }
    using LevelRewards = std::map<CharaType, std::vector<TripRewardEntity>>;
    // Grants the rewards for all levels that were reached since the last call, and returns these rewards.
    LevelRewards getTripLvRewardTextList();
    std::vector<TripRewardEntity> getCharaRewardList(CharaType chara) const;  // the rewards for all trip levels
    std::string getLevelUpHintText(const CharaDTO& chara) const;  // tells how much experience the next level needs

    // ---- Destinations ----
    static constexpr int tutorialDestination = 12;
    void setDestId(int id);  // sets the destination, and dispatches GameEvent::onDecideDest
    void resetDestId();      // ends the trip, and decides whether to ask the player for a review of the game
    // Despite its name, returns true if there is NO destination, or if the master data no longer has it.
    bool isDecidedDestId() const;
    bool isGoal(int destinationId) const;  // whether the current trip ends in this town
    int getGoalAreaId() const;             // the area of the present destination
    std::string getDestName() const;       // the name of the present destination
    // Returns the towns for the roulette, in random order. The roulette has `count` sectors, and there are at least as
    // many towns. If there are more, it shows the first ones.
    std::vector<DestinationEntity> getDestList(std::size_t count) const;
    DestinationEntity getDestInfo(int destinationId) const;  // the destination's data; blank for an unknown id
    AreaEntity getAreaInfo(int areaId) const;                // the area's data; blank for an unknown id
    std::string getTmxFileName(int areaId) const;            // the map file of the area's board
    std::string getAreaName(int areaId) const;               // the area's name, as the player sees it
    int getTicketCount() const;                              // how many tickets the party gets at the destination
    void increaseTicket(int count);                          // gives the player tickets for the shop
    // grantGoalRewards() does not store the rewards: StoryInvokeService::arriveAtGoal() does so when the player has
    // seen them all. If the game is killed before, the party arrives at the goal again.
    GoalReport grantGoalRewards();   // gives the player and the characters the rewards of the trip
    bool canStartGoalStory() const;  // whether all six characters travel, which a town's story requires
    int getReachedDestCount() const;
    int getAllStoryReleasedDestCount() const;  // how many towns have all their stories unlocked

    // ---- The party ----
    // All six characters, in the party's order. On an event's board, those who rest come last.
    std::vector<CharaDTO> getCharaListInCharaSelect() const;                     // all characters, for the main board
    std::vector<PlayerEventCharaEntity> getEventCharaListInCharaSelect() const;  // all characters, for an event's board
    std::vector<CharaDTO> getCharaListInSugoroku() const;                        // those who travel on the main board
    std::vector<PlayerEventCharaEntity> getCharaListInEventSugoroku() const;     // those who travel on an event's board
    std::vector<int> getTravellingIds() const;  // the characters who travel on the current board, the leader first
    bool isResting(int charaId) const;          // whether this is one of the six characters, and rests now
    CharaType getLeadCharaType() const;         // the character who goes first
    int getSelectedClothesId(CharaType chara) const;  // the clothes that the character wears on the present board
    // In the character selection, the player can undo all changes. So each such screen begins with a copy of the party.
    // There may be several copies, as one such screen can open another.
    void keepPrevPlayerInfo();    // copies the party, so that changes can be undone
    void rewindPrevPlayerInfo();  // undoes all changes since the last copy, and removes the copy
    void acceptPartyChanges();    // makes all changes since the last copy final, so that no undo reverts them
    void setClothesInUndoCopies(CharaType chara, int clothesId);  // so that an undo keeps these clothes

    // The party's position. These functions change it in memory only. The next savePlayerData() stores it.
    IntVec2 getCaravanPos() const;           // the square of the party
    CaravanDirection getCaravanDir() const;  // the direction that the party faces
    void setCaravanPos(IntVec2 position);    // moves the party, in memory only
    // Despite its name, saveCaravanInfo() stores nothing: it only moves and turns the party in memory.
    void saveCaravanInfo(IntVec2 position, CaravanDirection direction);
    // Also moves the party to another area, in memory only.
    void saveCaravanInfo(int areaId, IntVec2 position, CaravanDirection direction);
    IntVec2 getEventCaravanPos(int eventId) const;           // the party's square on the event's board
    CaravanDirection getEventCaravanDir(int eventId) const;  // the direction of the party on the event's board
    void setEventCaravanPos(int eventId, IntVec2 position);  // moves the party on the event's board
    // Moves and turns the party on the event's board.
    void saveEventCaravanInfo(int eventId, IntVec2 position, CaravanDirection direction);

    // Call this when maintenance makes the player leave an event's board, but not before a story, as the turn goes on
    // after the story. The player gets the die of the unfinished turn back. But if the start square has stopped the
    // party during this turn, the party walks its remaining steps later instead.
    void undoTurn(int eventId);  // undoes the unfinished turn on this event's board; does nothing between two turns

    // ---- Squares ----
    // Some mystery squares work only for a party that a certain character leads. For all other squares, the first
    // function returns false, and the second function returns true.
    bool canFireCharaMysteryEffect(GimmickGID gid) const;  // whether the square works only for this party's leader
    bool canFireSquareEffect(GimmickGID gid) const;        // false if the square needs another leader
    enum class LuckySquareType { Given, Drawn };
    enum class EventItemSquareType { Given, Drawn, Video };
    LuckySquareEntity getLuckySquareInfo(LuckySquareType type) const;  // picks a random money reward of this type
    // Chooses at random how many event items a square gives, and the text for them.
    EventSquareEntity getEventItemSquareInfo(int eventId, EventItemSquareType type) const;
    // Chooses the effect of a mystery square at random. For some effects, `ownWeights` tell how likely the effect is on
    // this square. All other effects have their usual weights.
    MysterySquareEntity getMysterySquareInfo(GimmickGID gid, bool isAtJunction, bool isLastStep,
                                             const engine::Value::Map& ownWeights) const;

    // ---- The rewards of squares. Each function gives the player a reward, saves, and returns what to show ----
    SquareReport grantLuckyMoney(int earnings);  // gives the player money: `earnings` times lucky_square_factor
    SquareReport grantRandomMoney();             // gives the player a random amount of money
    SquareReport grantRandomDice();              // gives the player a random number of dice
    void grantMysteryMoney(const MysterySquareEntity& effect);
    // These three functions give items of an event, and a bonus if the player owns furniture of the event. They give
    // nothing while the event is under maintenance.
    SquareReport grantEventItems(int eventId, int base);  // gives the player items: `base` times item_count_factor
    SquareReport grantRandomEventItems(int eventId);      // gives the player a random number of event items
    SquareReport grantRoundReward(int eventId);           // gives the event items for a lap of the event's board
    // On some squares, the player gets event items for watching a video. offerItemsForVideo() returns the text of the
    // offer. The offer stays valid until the next offer, as the video may end when the party has already left the
    // square.
    SquareReport offerItemsForVideo(int eventId, int base);  // offers event items: `base` times item_count_factor
    void grantItemsForVideo();                               // gives the player the items of the last offer
    // Returns what grantItemsForVideo() has given, and forgets it, so that the screen shows it only once.
    std::optional<SquareReport> takeVideoReport() { return std::exchange(_videoReport, {}); }
    SquareReport getVideoFailedReport() const;  // what the leader says when a video could not be played
    // Returns what the leader says when a video could not be played. The text names the event items that the player has
    // missed: `base` times item_count_factor.
    SquareReport getMissedItemsReport(int eventId, int base) const;

    // Call this when a board is shown. `eventId`: the event whose board it is; 0: the main board.
    void enterBoard(int eventId);  // notes on which board the player is: the next start of the game returns to it

    // ---- Scenery ----
    static constexpr int sdkAdCount = 2;  // the maximum number of billboards with ads of an ad network
    int getNativeAdCount();               // how many billboards show an ad of an ad network
    std::optional<AdBuildingEntity> getAdBuildingInfo(int slot) const;  // the building with an ad at this place
    std::optional<std::string> getBgCsb(int group) const;  // the layout file of the background effects with this number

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

    void addGoldAndSilverDice(int gold, int silver);                // a negative number takes dice away
    void noteLevelUp(CharaType chara, int oldLevel, int newLevel);  // remembers to grant the rewards of the new levels
    LevelRewards findRewardsForNewLevels() const;                   // the rewards that the player has not got yet
    void grantLevelRewards(const LevelRewards& rewards);            // gives the player these rewards, and saves
    void addTripLvReward(const std::vector<TripRewardEntity>& rewards);  // gives the player one character's rewards

    std::map<CharaType, LevelUp> _levelUps;  // the new levels whose rewards the player has not got yet
    std::vector<Parties> _previousParties;   // copies of the party, to undo changes
    std::optional<int> _nativeAdCount;
    std::optional<VideoOffer> _videoOffer;
    std::optional<SquareReport> _videoReport;
};
