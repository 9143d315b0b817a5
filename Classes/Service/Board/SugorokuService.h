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

// One step of the animation of an experience bar. A bar that reaches the next level needs several.
struct ExpBarActionInfo {
    int level;   // the trip level that the bar shows
    float fill;  // how full the bar gets, from 0 to 1
    int amount;  // the experience that this step adds
    bool operator==(const ExpBarActionInfo&) const = default;
};

// What the party has earned by reaching the goal, for the screen that shows it.
struct GoalReport {
    int tickets = 0, experience = 0;
    std::vector<CharaDTO> party = {};                              // the travellers before they got the experience
    std::map<CharaType, std::vector<ExpBarActionInfo>> bars = {};  // how the travellers' experience bars move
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
    // These two functions only bring the time forward at which the dice have recovered. The next
    // updateDiceCountRecoveryTime() adds them.
    void recoverDiceCount(int count);  // shortens the wait by the time that so many dice take
    void recoverDiceCountMax();        // ends the wait for all dice
    // earnVideoDice(), useGoldDice() and useSilverDice() return false, and use nothing up, when the player already has
    // the maximum of dice.
    bool earnVideoDice();           // the reward for watching a video
    bool useGoldDice();             // uses up one gold die, which brings the player to the maximum
    bool useSilverDice(int count);  // uses up `count` silver dice, or fewer if they reach the maximum
    void earnGoldDice(int count);
    void earnSilverDice(int count);
    PlayerDiceEntity getDice() const;      // the player's gold and silver dice
    int getUsableSilverDiceCount() const;  // how many silver dice the player needs for the maximum, and has
    CommonDiceSquareEntity getDiceRecoveryInfoAtSquare() const;  // draws how many dice a square gives

    // ---- Steps, experience and trip levels ----
    void saveStepCount(int steps);  // adds the steps; the next savePlayerData() stores them
    void resetCurrSteps();          // call this when the trip has ended: sets its steps to 0
    int getEarnedExp() const;       // the experience for the steps since the last goal
    std::vector<ExpBarActionInfo> updateCharaExp(CharaType chara, int exp);  // adds experience; returns the animation
    bool isSomeCharaLevelUp() const { return !_levelUps.empty(); }  // whether any character has reached a new level
    // Gives the player the rewards for all levels that were reached since the last call, and returns these rewards.
    std::map<CharaType, std::vector<TripRewardEntity>> getTripLvRewardTextList();
    std::vector<TripRewardEntity> getCharaRewardList(CharaType chara) const;  // all that trip levels give
    std::string getLevelUpHintText(const CharaDTO& chara) const;  // tells how much experience the next level needs

    // ---- Destinations ----
    static constexpr int tutorialDestination = 12;
    void setDestId(int id);  // sets the destination, and dispatches GameEvent::onDecideDest
    void resetDestId();      // ends the trip, and decides whether to ask the player for a review of the game
    // The name says the opposite. This is also true when the master data no longer has the destination.
    bool isDecidedDestId() const;                                         // true if there is NO destination
    bool isGoal(int destinationId) const;                                 // whether this is the present destination
    int getGoalAreaId() const;                                            // the area of the present destination
    std::string getDestName() const;                                      // the name of the present destination
    std::vector<DestinationEntity> getDestList(std::size_t count) const;  // draws the towns on the roulette's sectors
    DestinationEntity getDestInfo(int destinationId) const;               // blank for an unknown id
    AreaEntity getAreaInfo(int areaId) const;                             // blank for an unknown id
    std::string getTmxFileName(int areaId) const;                         // the map of the area's board
    std::string getAreaName(int areaId) const;
    int getTicketCount() const;      // how many tickets the party gets at the destination
    void increaseTicket(int count);  // gives the player tickets for the shop
    // The rewards are not stored before the player has seen them all: StoryInvokeService::arriveAtGoal() does so. If
    // the game is killed before, the party arrives again.
    GoalReport reachGoal();                    // gives the party the rewards of the trip
    bool canStartGoalStory() const;            // whether a town tells its story: only if all six characters travel
    int getReachedDestCount() const;           // how many towns the player has reached
    int getAllStoryReleasedDestCount() const;  // the towns of which the player has unlocked all stories

    // ---- The party ----
    std::vector<CharaDTO> getCharaListInCharaSelect() const;  // the whole party, in its order
    std::vector<CharaDTO> getCharaListInSugoroku() const;     // the characters who travel on the land's board
    std::vector<PlayerEventCharaEntity> getEventCharaListInCharaSelect() const;  // the whole party on an event's board
    // The characters who travel on an event's board.
    std::vector<PlayerEventCharaEntity> getCharaListInEventSugoroku() const;
    std::vector<int> getTravellers() const;  // the characters who travel on the current board, the leader first
    bool isResting(int charaId) const;       // whether this is one of the six characters, but does not travel now
    CharaType getLeadCharaType() const;      // the character who goes first
    int getSelectedClothesId(CharaType chara) const;  // the clothes that the character wears on the present board
    // In the character selection, the player can undo all changes. So each such screen begins with a copy of the party.
    // There may be several copies, as one such screen can open another.
    void keepPrevPlayerInfo();                           // adds a copy of the party
    void rewindPrevPlayerInfo();                         // replaces the party by the last copy, and removes the copy
    void acceptPlayerInfo();                             // call this when the player has accepted the changes
    void acceptClothes(CharaType chara, int clothesId);  // changes all copies, too, so that no undo changes them back

    // The party's position. These functions change it in memory only. The next savePlayerData() stores it.
    IntVec2 getCaravanPos() const;                                       // the square of the party
    CaravanDirection getCaravanDir() const;                              // the direction that the party faces
    void setCaravanPos(IntVec2 position);                                // moves the party, in memory only
    void saveCaravanInfo(IntVec2 position, CaravanDirection direction);  // moves and turns it, in memory only
    void saveCaravanInfo(int areaId, IntVec2 position, CaravanDirection direction);  // moves it to another area
    IntVec2 getEventCaravanPos(int eventId) const;           // the party's square on the event's board
    CaravanDirection getEventCaravanDir(int eventId) const;  // the direction that the party faces there
    void setEventCaravanPos(int eventId, IntVec2 position);  // moves the party there, in memory only
    void saveEventCaravanInfo(int eventId, IntVec2 position, CaravanDirection direction);  // moves and turns it there

    // Called when the player leaves the board in the middle of a turn. The player usually gets the die back.
    void undoTurn(int eventId);  // undoes the unfinished turn on this event's board, if there is one

    // ---- Squares ----
    // Some mystery squares work only for a party that a certain character leads.
    bool canFireCharaMysteryEffect(GimmickGID gid) const;  // whether the square needs a certain leader, and has it
    bool canFireSquareEffect(GimmickGID gid) const;        // false if the square needs another leader
    enum class LuckySquareType { Given, Drawn };
    enum class EventItemSquareType { Given, Drawn, Video };
    LuckySquareEntity getLuckySquareInfo(LuckySquareType type) const;  // draws a reward of money at random
    EventSquareEntity getEventItemSquareInfo(int eventId, EventItemSquareType type) const;  // draws the items
    // Draws the effect of a mystery square. `ownWeights` tell for some effects how likely they are on this square. The
    // others have their usual weights.
    MysterySquareEntity getMysterySquareInfo(GimmickGID gid, bool isAtJunction, bool isLastStep,
                                             const engine::Value::Map& ownWeights) const;

    // ---- The rewards of squares. Each function gives the player a reward, saves, and returns what to show ----
    SquareReport earnLuckyMoney(int earnings);                 // gives `earnings` times lucky_square_factor
    SquareReport earnRandomMoney();                            // draws an amount of money, and gives it to the player
    SquareReport earnDiceAtSquare();                           // draws a number of dice, and gives them to the player
    void earnMysteryMoney(const MysterySquareEntity& effect);  // gives the player the money of a mystery square
    // These three functions give items of an event, and a bonus if the player owns furniture of the event. They give
    // nothing while the event is under maintenance.
    SquareReport earnEventItems(int eventId, int base);  // gives `base` times item_count_factor
    SquareReport earnRandomEventItems(int eventId);      // draws how many event items the party finds, and gives them
    SquareReport earnRoundReward(int eventId);           // gives event items for a whole round on the event's board
    // On some squares, the player gets event items for watching a video. offerVideoItems() returns the text of the
    // offer. The offer stays valid until the next one, as the video may end when the party has already left the square.
    SquareReport offerVideoItems(int eventId, int base);  // base: how many items, without bonuses
    void earnVideoItems();                                // gives the player the items of the last offer
    // What earnVideoItems() has given. Only the first call returns it, so that it is shown once.
    std::optional<SquareReport> takeVideoReport() { return std::exchange(_videoReport, {}); }
    SquareReport getVideoFailedReport() const;  // what the leader says when a video could not be played
    // What the leader says if that video would have brought items of an event; nullopt for other rewards.
    std::optional<SquareReport> getVideoFailedReport(int eventId, int base, const std::string& kind) const;

    // Call this when a board is shown: that of an event, or the land's (0).
    void enterBoard(int eventId);  // the next start of the game returns to this board

    // ---- Scenery ----
    static constexpr int sdkAdCount = 2;  // the places for billboards with ads of an ad network
    int getNativeAdCount();  // how many of these places show an ad: buildings with the game's own ads take up some
    std::optional<AdBuildingEntity> getAdBuildingInfo(int slot) const;  // the building with an ad at this place
    std::optional<std::string> getBgCsb(int group) const;               // the layout of a background effect

private:
    struct VideoOffer {
        int eventId, base;
    };
    struct Parties {
        std::vector<CharaDTO> landParty;
        std::vector<PlayerEventCharaEntity> eventParty;
    };
    struct LevelUp {
        int oldLevel, newLevel;
    };

    void saveDice(const PlayerDiceEntity& dice);  // stores how many gold and silver dice the player has
    // Remembers the new levels, whose rewards are still to be granted.
    void noteLevelUp(CharaType chara, int oldLevel, int newLevel);
    void addTripLvReward(const std::vector<TripRewardEntity>& rewards);  // gives the player these rewards

    std::map<CharaType, LevelUp> _levelUps;  // the new levels whose rewards the player has not got yet
    std::vector<Parties> _previousParties;   // the copies that keepPrevPlayerInfo() has made
    std::optional<int> _nativeAdCount;
    std::optional<VideoOffer> _videoOffer;
    std::optional<SquareReport> _videoReport;
};
