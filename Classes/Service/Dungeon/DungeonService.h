#pragma once
#include "DataModel/Dungeon/DiceBattleDTO.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "DataModel/Dungeon/DungeonBaseEntity.h"
#include "DataModel/Dungeon/DungeonBossCharaEntity.h"
#include "DataModel/Dungeon/DungeonDiceBattleResultDTO.h"
#include "DataModel/Dungeon/DungeonMapEntity.h"
#include "DataModel/Dungeon/DungeonMapTmxEntity.h"
#include "DataModel/Dungeon/PlayerDungeonDiceBattleEntity.h"
#include "DataModel/Dungeon/PlayerDungeonHistoryEntity.h"
#include "DataModel/Party/CharaType.h"
#include "DataModel/PlayerTableCache.h"
#include "DataModel/Shop/BonusItemDTO.h"
#include "Service/Shop/CoinService.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <algorithm>
#include <functional>
#include <optional>

// How a boss that has won a battle recovers its HP: at a constant rate, until the boss has all its HP again.
struct DungeonBossRecoverDTO {
    std::int64_t bossMaxHp = 0;           // 0: the floor has no boss
    std::int64_t recoverCompletedAt = 0;  // when the boss has all its HP again
    double recoverHpPerSec = 0;           // 0: the boss is not recovering

    std::int64_t hpAt(std::int64_t time) const {
        const std::int64_t secondsLeft = std::max<std::int64_t>(recoverCompletedAt - time, 0);
        const double missingHp = static_cast<double>(secondsLeft) * recoverHpPerSec;
        return static_cast<std::int64_t>(static_cast<double>(bossMaxHp) - missingHp);
    }
};

// Dungeons are events whose board has floors. Each floor ends with a boss, which the party fights with dice. A win
// leads to the next floor and frees captives, who join the party. Event items raise the party's level. Oden, a dish
// that the player can buy or win, lets the party fight on after a loss.
class DungeonService : public engine::Ref {
public:
    bool init() override;

    bool isInDungeonMap() const;              // whether the player is on a dungeon's board
    void initEventInfoIfNeeded(int eventId);  // on the first visit, prepares the first floor, the party and the boss
    std::vector<std::string> getRuleImagePaths(int eventId) const;  // the pages that explain the rules
    bool markAreaNameShown(int eventId);  // stores that the area's name was shown; false: that was stored already
    // Call before the board opens. After a battle, moves the party to the next floor or back to the floor's start.
    DiceBattleResult prepareFloor(int eventId);  // returns the result of that battle; Undecided: there was none

    // ---- Floors. The first visit draws a floor's map, which it then keeps ----
    DungeonMapEntity getCurrMapInfo(int eventId) const;  // the map that the party is on; blank when there is none
    // The master data's row for the current map's file.
    std::optional<DungeonMapTmxEntity> getCurrMapTmxInfo(int eventId) const;
    std::string getCurrMapTmxPath(int eventId) const;    // the file of the tile map; "": there is none
    engine::Color getMapGroundColor(int eventId) const;  // the background colour of the board
    int getCurrStartSquareId(int eventId) const;         // the id of the square on which the current map begins
    std::string getCurrAreaName(int eventId) const;      // the name of the current floor or area
    bool isInBonusArea(int eventId) const;   // whether the party is on an extra map, which belongs to no floor
    bool canGoBackFloor(int eventId) const;  // whether there is a previous floor; false on the first
    void increaseFloorCount(int eventId);    // adds 1 to the floor's number; call setNextMapInfo() next
    void decreaseFloorCount(int eventId);    // subtracts 1 from the floor's number; call setNextMapInfo() next
    void setNextMapInfo(int eventId);        // moves the party to the floor whose number is stored
    void initMapInfoIfNeeded(int eventId);   // moves the party to a new map if its map is no longer in the master data
    void returnInitPosInCurrMap(int eventId);  // moves the party to the start of the current map
    void resetCurrSteps(int eventId);          // sets the count of steps that the party has walked on this map to 0

    // ---- Bonus areas: extra maps beside the floors ----
    bool selectBonusMapInfo(int eventId);  // moves the party to a bonus area; false: there is none
    void setReturnMapInfo(int eventId);    // moves the party back to where it left its floor

    // ---- The party: the characters that the player has freed. In other events, the player chooses the party ----
    bool canCharaJoinParty(int eventId, CharaType chara) const;  // whether the party has freed this character
    struct Captive {
        CharaType chara;
        int clothesId;
    };
    std::optional<Captive> getCaptive(int eventId) const;  // whom this floor's boss holds captive; nullopt: nobody
    void setCharaJoinPartyFlags(int eventId, CharaType chara, bool isInParty);  // adds or removes the character
    void fixCaravan(int eventId);  // adds characters that the party has freed, but that the save lacks
    DungeonPartyParameterDTO getPartyParameter(int eventId, int experience) const;     // the party's level and strength
    DungeonBonusParameter getPartyBonusParameter(int eventId, CharaType chara) const;  // what this member's clothes add
    DungeonBonusParameter getClothesBonusParameter(int eventId, int clothesId) const;  // what these clothes add
    bool canBringPartyLevelUp(int eventId) const;  // whether the party has a new level that the player has not seen yet
    double getExpPercent(int eventId) const;       // how much of the next level's experience is earned, in per cent

    // ---- The boss of the current floor ----
    DungeonBossCharaEntity getCurrBossCharaInfo(int eventId) const;  // the boss of this floor; blank when there is none
    std::vector<BonusItemDTO> getCurrBossRewardCandidateList(int eventId) const;  // the possible rewards for a win
    DungeonBossRecoverDTO getBossRecoverInfo(int eventId) const;  // how fast the boss recovers its HP, and until when
    int getCurrDiceBattlePreStoryId(int eventId) const;    // the story before the battle; 0: none, or seen already
    int getCurrDiceBattleAfterStoryId(int eventId) const;  // the story after the battle; 0: none, or seen already

    // ---- Battles: stored at every step, so that a battle continues at the same point after a restart ----
    // The last battle in the present dungeon; nullopt: there was none.
    std::optional<PlayerDungeonDiceBattleEntity> getLastPlayerDiceBattleInfo() const;
    bool hasSuspendDiceBattleInfo(int eventId) const;        // whether there is an unfinished battle on this floor
    DiceBattleResult applyBattleResult(int eventId);         // moves the party to the next floor, or back to the start
    void registerCurrFloorNewBossInfoIfNeeded(int eventId);  // creates the record of the floor's next battle
    void closeDiceBattleByEventId(int eventId);  // closes all battles of the event, and clears their results
    void correctFutureTimes();  // corrects the times of battles that were stored while the device's clock was ahead
    bool isConquered(int eventId) const;  // whether the last boss is beaten, and its last story was shown

    // These functions work on the saved record of the current battle. DiceBattleService has the HP and the strength of
    // the party and the boss in memory.
    void setDiceBattleStartInfo(int eventId);  // call when the battle's screen opens: loads both sides' HP and strength
    void updateLastDiceBattleToActive();       // stores that the fight has begun; call after the boss's story
    const DiceBattleTurnInfoDTO& decideTurn(const std::vector<int>& dice);  // decides and stores what this throw does
    bool resumeTurn();           // after a restart, loads a turn that was decided, but not shown; false: there is none
    DiceBattleResult endTurn();  // call after a turn was shown; returns Undecided if the battle goes on
    DungeonDiceBattleResultDTO updateLastDiceBattleToWin();  // grants the rewards for the win, only once
    void updateLastDiceBattleToLose();                       // stores that the party has lost
    bool payOdenToFightOn();  // spends oden to fight on after a loss; false: too little oden, or the dungeon has closed
    std::optional<CoinPurchase> getRetryPurchase() const;  // the offer to fight on for coins; nullopt: not possible now
    void grantPaidRetry();  // call this when a retry was paid with coins: lets the party fight on
    // Stores that the story after the battle comes next, if there is one. Call this when the rewards were shown.
    void updateLastDiceBattleToAfterStory();
    // Stores that the player has left the battle for good; prepareFloor() then moves the party.
    void updateLastDiceBattleToFinish();
    void updateLastDiceBattleToClose();  // closes the battle's record, so that the next battle gets a new one

private:
    std::optional<DungeonBaseEntity> getBaseInfo(int eventId) const;  // the dungeon's row in the master data
    // Returns the map of this floor: the one from an earlier visit or, on the first visit, a new one. Returns nullopt
    // if the master data has none.
    std::optional<DungeonMapEntity> selectBossMapInfo(int eventId, int floor) const;
    bool moveToFloor(int eventId, int floor);  // returns false if no map fits the floor
    void addPlayerDungeonHistoryIfNeeded(const DungeonMapEntity& map, int floor);  // stores which map the floor has

    static std::vector<CharaType> parseCharas(const std::string& list);  // reads characters from a text such as "1,3"
    void initPlayerEventCharaListInFirstDungeon(int eventId);  // adds the characters with whom the dungeon begins

    int getItemCountForWin(int eventId) const;    // how many event items the party gets for beating the boss
    int getBossRewardGroupId(int eventId) const;  // the group of rewards from which the reward for a win is drawn
    std::string getBossRewardPhrase(int eventId) const;  // the message that comes with the reward in the gift box
    // Returns the items of one reward. `detailId` is the reward's number in its group.
    std::vector<BonusItemDTO> getBossRewardList(int eventId, int groupId, int detailId) const;
    DungeonDiceBattleResultDTO grantEventItems(int eventId);  // gives the player items for a win, and returns them
    // Draws a reward, gives it to the player, and adds it to `result`.
    void earnBossReward(int eventId, DungeonDiceBattleResultDTO& result);
    void sendEventWithBossInfo(int eventId, const std::string& action) const;  // logs `action` for the analytics

    // Changes the record of the last battle, and saves it.
    void updateLastDiceBattle(const std::function<void(PlayerDungeonDiceBattleEntity& record)>& change);
    void updateLastDiceBattleToRetry();  // stores that the party fights on after a loss
    const PlayerDungeonDiceBattleEntity* findLastBattle(int eventId) const;  // the dungeon's last battle; null: none
    // The last battle in the dungeon where the party is now; null: there was none.
    const PlayerDungeonDiceBattleEntity* findLastBattleInCurrentDungeon() const;
    // The last battle in this dungeon; null if it was not on the floor where the party is now.
    const PlayerDungeonDiceBattleEntity* findLastBattleOnCurrentFloor(int eventId) const;
    int getNextBattleId(int eventId) const;  // the id for the next battle's record
    // The HP of the boss when the battle begins, or goes on after a restart.
    std::int64_t getRemainingBossHp(const PlayerDungeonDiceBattleEntity& record, std::int64_t maxHp) const;
    // Sets the boss's HP and strength.
    void loadBoss(DiceBattleDTO& battle, const PlayerDungeonDiceBattleEntity& record) const;
    // Sets the party's HP and strength.
    void loadPartyStrength(DiceBattleDTO& battle, const PlayerDungeonDiceBattleEntity& record) const;
    void loadMembers(DiceBattleDTO& battle, int eventId) const;  // adds the party's members, with their clothes
    // Stores the win, gives the player the rewards, and frees the boss's captives, who join the party.
    DungeonDiceBattleResultDTO grantRewardsAndStoreWin(PlayerDungeonDiceBattleEntity& record);
    // Reads the rewards that were granted for an earlier win, to show them again.
    DungeonDiceBattleResultDTO readGrantedRewards(const PlayerDungeonDiceBattleEntity& record) const;

    PlayerTableCache<PlayerDungeonDiceBattleEntity> _battles;
    PlayerTableCache<PlayerDungeonHistoryEntity> _history;
};
