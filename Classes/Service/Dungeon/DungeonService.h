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

// How a boss that has won a battle recovers its HP: at a constant rate, until it is complete.
struct DungeonBossRecoverDTO {
    std::int64_t bossMaxHp = 0;  // 0: the floor has no boss
    std::int64_t recoverCompletedAt = 0;
    double recoverHpPerSec = 0;  // 0: the boss is at full HP

    std::int64_t hpAt(std::int64_t time) const {
        const std::int64_t secondsLeft = std::max<std::int64_t>(recoverCompletedAt - time, 0);
        const double missingHp = static_cast<double>(secondsLeft) * recoverHpPerSec;
        return static_cast<std::int64_t>(static_cast<double>(bossMaxHp) - missingHp);
    }
};

// Dungeons are events whose board has floors. Each floor ends with a boss, which the party fights with dice. A win
// leads to the next floor and frees captives, who join the party. Event items raise the party's level.
class DungeonService : public engine::Ref {
public:
    bool init() override;

    bool isInDungeonMap() const;              // the player is on a dungeon's board
    void initEventInfoIfNeeded(int eventId);  // on the first visit, prepares the first floor, the party and the boss
    std::vector<std::string> getRuleImagePaths(int eventId) const;  // the pages that explain the rules
    bool markAreaSeen(int eventId);            // false: the player had seen the current floor or area before
    DiceBattleResult enterFloor(int eventId);  // call before the board opens; acts on the result of the last battle

    // ---- Floors. The first visit draws a floor's map, which it then keeps ----
    DungeonMapEntity getCurrMapInfo(int eventId) const;  // the map that the party is on; blank when there is none
    std::optional<DungeonMapTmxEntity> getCurrMapTmxInfo(int eventId) const;  // the board of the current map
    std::string getCurrMapTmxPath(int eventId) const;  // the file of the map's board; "" when there is none
    engine::Color getMapGroundColor(int eventId) const;
    int getCurrStartSquareId(int eventId) const;     // the id of the map's start square
    std::string getCurrAreaName(int eventId) const;  // the name that the board shows
    bool isInBonusArea(int eventId) const;
    bool canGoBackFloor(int eventId) const;    // there is a lower floor
    void increaseFloorCount(int eventId);      // changes only the floor's number; call setNextMapInfo() next
    void decreaseFloorCount(int eventId);      // changes only the floor's number; call setNextMapInfo() next
    void setNextMapInfo(int eventId);          // moves the party to the start of the floor with the current number
    void initMapInfoIfNeeded(int eventId);     // moves the party if its map no longer exists
    void returnInitPosInCurrMap(int eventId);  // moves the party to the start of the current map
    void resetCurrSteps(int eventId);          // stores that no steps of the throw are left to walk

    // ---- Bonus areas: extra maps beside the floors ----
    bool selectBonusMapInfo(int eventId);  // moves the party to a bonus area; false when the event has none
    void setReturnMapInfo(int eventId);    // moves the party back to where it left its floor

    // ---- The party: the characters that the player has freed. In other events, the player chooses the party ----
    bool canCharaJoinParty(int eventId, CharaType chara) const;  // the character has been freed
    // The character that this floor's boss holds captive, and the id of its clothes.
    std::optional<std::pair<CharaType, int>> getCurrRescueChara(int eventId) const;
    void setCharaJoinPartyFlags(int eventId, CharaType chara, bool isInParty);  // adds or removes a member
    void fixCaravan(int eventId);  // adds the characters that the party should have by now
    DungeonPartyParameterDTO getPartyParameter(int eventId, int experience) const;     // the party's level and strength
    DungeonBonusParameter getPartyBonusParameter(int eventId, CharaType chara) const;  // what this member's clothes add
    DungeonBonusParameter getClothesBonusParameter(int eventId, int clothesId) const;  // what these clothes add
    bool canBringPartyLevelUp(int eventId) const;  // the party has reached a level that the player was not shown yet
    double getExpPercent(int eventId) const;       // how much of the way to the next level is done

    // ---- The boss of the current floor ----
    DungeonBossCharaEntity getCurrBossCharaInfo(int eventId) const;  // the boss of this floor; blank when there is none
    std::vector<BonusItemDTO> getCurrBossRewardCandidateList(int eventId) const;  // a win brings one of these
    DungeonBossRecoverDTO getBossRecoverInfo(int eventId) const;  // when the boss will have all its HP again
    int getCurrDiceBattlePreStoryId(int eventId) const;           // the story before the battle; 0: none, or seen
    int getCurrDiceBattleAfterStoryId(int eventId) const;         // the story after the battle; 0: none, or seen

    // ---- Battles: stored at every step, so that a restart goes on at the same place ----
    std::optional<PlayerDungeonDiceBattleEntity> getLastPlayerDiceBattleInfo() const;  // in the dungeon that is played
    bool hasSuspendDiceBattleInfo(int eventId) const;        // a battle on this floor has begun and is not over
    DiceBattleResult applyBattleResult(int eventId);         // moves the party to the next floor, or back to the start
    void registerCurrFloorNewBossInfoIfNeeded(int eventId);  // creates the record of the floor's next battle
    void closeDiceBattleByEventId(int eventId);  // closes all battles of the event, and clears their results
    void correctFutureTimes();                   // corrects battles that ended while the clock was ahead
    bool isConquered(int eventId) const;         // the last boss is beaten, and the story after the battle was shown

    // These functions change the last battle in the dungeon that is played. DiceBattleService has both sides in memory.
    void setDiceBattleStartInfo(int eventId);  // call when the battle's screen opens: loads both sides' HP and strength
    void updateLastDiceBattleToActive();       // the fight begins, after the story
    const DiceBattleTurnInfoDTO& decideTurn(const std::vector<int>& dice);  // stores the turn before it is shown
    bool resumeTurn();           // after a restart, loads a turn that was decided, but not shown; false: there is none
    DiceBattleResult endTurn();  // call after the turn has been shown. Returns Undecided if the battle goes on
    DungeonDiceBattleResultDTO updateLastDiceBattleToWin();  // grants the rewards, once
    void updateLastDiceBattleToLose();                       // stores that the party has lost
    bool retryByOden();  // fights on after a loss, for some oden; false: too few, or too late
    std::optional<CoinPurchase> getRetryPurchase() const;  // a retry for coins; nullopt: it is too late
    void grantRetry();                                     // called when the coins for a retry are paid
    void updateLastDiceBattleToAfterStory();               // the rewards were shown; if there is a story, it comes next
    void updateLastDiceBattleToFinish();                   // all was shown; enterFloor() then acts on the result
    void updateLastDiceBattleToClose();                    // enterFloor() has acted on the result

private:
    std::optional<DungeonBaseEntity> getBaseInfo(int eventId) const;                  // the dungeon's rules
    std::optional<DungeonMapEntity> selectBossMapInfo(int eventId, int floor) const;  // chooses the floor's map
    bool moveToFloor(int eventId, int floor);                                         // false: the floor has no map
    void addPlayerDungeonHistoryIfNeeded(const DungeonMapEntity& map, int floor);     // stores which map the floor has

    static std::vector<CharaType> parseCharas(const std::string& list);  // reads "1,3"
    void initPlayerEventCharaListInFirstDungeon(int eventId);            // adds the dungeon's first characters

    int getBossItemCount(int eventId) const;             // how many event items a win brings
    int getBossRewardGroupId(int eventId) const;         // a win draws one of this group's rewards
    std::string getBossRewardPhrase(int eventId) const;  // the reward's text in the gift box
    std::vector<BonusItemDTO> getBossRewardList(int eventId, int groupId, int detailId) const;  // all of one reward
    void earnEventItems(int eventId, DungeonDiceBattleResultDTO& result);      // `result` tells what was granted
    void earnBossReward(int eventId, DungeonDiceBattleResultDTO& result);      // `result` tells what was granted
    void sendEventWithBossInfo(int eventId, const std::string& action) const;  // logs `action` for the analytics

    void updateLastDiceBattle(const std::function<void(PlayerDungeonDiceBattleEntity& record)>& change);
    void updateLastDiceBattleToRetry();                                      // the party fights on
    const PlayerDungeonDiceBattleEntity* findLastBattle(int eventId) const;  // null: there is none
    const PlayerDungeonDiceBattleEntity* currentBattle() const;              // null: there is none
    const PlayerDungeonDiceBattleEntity* findLastBattleOnFloor(int eventId) const;
    int getNextBattleId(int eventId) const;
    std::int64_t getBossHp(const PlayerDungeonDiceBattleEntity& record, std::int64_t maxHp) const;
    void loadBoss(DiceBattleDTO& battle, const PlayerDungeonDiceBattleEntity& record) const;
    void loadParty(DiceBattleDTO& battle, const PlayerDungeonDiceBattleEntity& record) const;
    void loadMembers(DiceBattleDTO& battle, int eventId) const;
    DungeonDiceBattleResultDTO grantRewards(PlayerDungeonDiceBattleEntity& record);
    DungeonDiceBattleResultDTO readGrantedRewards(const PlayerDungeonDiceBattleEntity& record) const;

    PlayerTableCache<PlayerDungeonDiceBattleEntity> _battles;
    PlayerTableCache<PlayerDungeonHistoryEntity> _history;
};
