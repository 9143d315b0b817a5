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

// After winning a battle, a boss recovers its HP.
struct DungeonBossRecoverDTO {
    std::int64_t bossMaxHp = 0;  // 0: the floor has no boss
    std::int64_t recoverCompletedAt = 0;
    double recoverHpPerSec = 0;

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

    bool isInDungeonMap() const;
    void initEventInfoIfNeeded(int eventId);
    std::vector<std::string> getRuleImagePaths(int eventId) const;
    bool markAreaNameShown(int eventId);  // false: it was shown before
    // Call before the board opens. After a battle, moves the party to the next floor or back to the floor's start.
    DiceBattleResult prepareFloor(int eventId);  // returns the result of that battle; Undecided: there was none

    // ---- Floors. The first visit draws a floor's map, which it then keeps ----
    DungeonMapEntity getCurrMapInfo(int eventId) const;  // blank when there is none
    std::optional<DungeonMapTmxEntity> getCurrMapTmxInfo(int eventId) const;
    std::string getCurrMapTmxPath(int eventId) const;  // "": there is none
    engine::Color getMapGroundColor(int eventId) const;
    int getCurrStartSquareId(int eventId) const;
    std::string getCurrAreaName(int eventId) const;
    bool isInBonusArea(int eventId) const;
    bool canGoBackFloor(int eventId) const;
    void increaseFloorCount(int eventId);   // call setNextMapInfo() next
    void decreaseFloorCount(int eventId);   // call setNextMapInfo() next
    void setNextMapInfo(int eventId);       // moves the party to the floor whose number is stored
    void initMapInfoIfNeeded(int eventId);  // needed if the master data no longer has the party's map
    void returnInitPosInCurrMap(int eventId);
    void resetCurrSteps(int eventId);

    // ---- Bonus areas: extra maps beside the floors ----
    bool selectBonusMapInfo(int eventId);  // false: there is none to which the party can go
    void setReturnMapInfo(int eventId);    // moves the party back to where it left its floor

    // ---- The party: the characters that the player has freed. In other events, the player chooses the party ----
    bool canCharaJoinParty(int eventId, CharaType chara) const;  // whether the party has freed this character
    struct Captive {
        CharaType chara;
        int clothesId;
    };
    std::optional<Captive> getCaptive(int eventId) const;  // whom this floor's boss still holds; nullopt: nobody
    void setCharaJoinPartyFlags(int eventId, CharaType chara, bool isInParty);
    void fixCaravan(int eventId);  // adds characters that the party has freed, but that the save lacks
    DungeonPartyParameterDTO getPartyParameter(int eventId, int experience) const;
    DungeonBonusParameter getPartyBonusParameter(int eventId, CharaType chara) const;  // what this member's clothes add
    DungeonBonusParameter getClothesBonusParameter(int eventId, int clothesId) const;
    bool canBringPartyLevelUp(int eventId) const;  // whether the party has a new level that the player has not seen yet
    double getExpPercent(int eventId) const;       // of what the next level needs

    // ---- The boss of the current floor ----
    DungeonBossCharaEntity getCurrBossCharaInfo(int eventId) const;  // blank when there is none
    std::vector<BonusItemDTO> getCurrBossRewardCandidateList(int eventId) const;
    DungeonBossRecoverDTO getBossRecoverInfo(int eventId) const;
    int getCurrDiceBattlePreStoryId(int eventId) const;    // 0: none, or seen already
    int getCurrDiceBattleAfterStoryId(int eventId) const;  // 0: none, or seen already

    // ---- Battles: stored at every step, so that a battle continues at the same point after a restart ----
    // In the present dungeon; nullopt: there was none.
    std::optional<PlayerDungeonDiceBattleEntity> getLastPlayerDiceBattleInfo() const;
    bool hasSuspendDiceBattleInfo(int eventId) const;  // whether the floor's battle or its stories have to go on
    DiceBattleResult applyBattleResult(int eventId);   // for prepareFloor(): moves the party after a battle
    void registerCurrFloorNewBossInfoIfNeeded(int eventId);
    void closeDiceBattleByEventId(int eventId);  // call this when the dungeon starts again
    void correctFutureTimes();
    bool isConquered(int eventId) const;  // whether the last boss is beaten, and its last story was shown

    // These functions work on the saved record of the current battle. In memory, DiceBattleService has the HP and the
    // strength of both sides.
    void setDiceBattleStartInfo(int eventId);  // call this when the battle's screen opens
    void updateLastDiceBattleToActive();       // call this when the fight begins, after the boss's story
    const DiceBattleTurnInfoDTO& decideTurn(const std::vector<int>& dice);
    bool resumeTurn();           // after a restart, loads a turn that was decided, but not shown; false: there is none
    DiceBattleResult endTurn();  // call after a turn was shown; returns Undecided if the battle goes on
    DungeonDiceBattleResultDTO updateLastDiceBattleToWin();  // grants the rewards, only once
    void updateLastDiceBattleToLose();
    bool payOdenToFightOn();  // false: too little oden, the dungeon has closed, or the retry could not be stored
    std::optional<CoinPurchase> getRetryPurchase() const;  // nullopt: not possible now
    void grantPaidRetry();                                 // call this when the server has confirmed the payment
    // Call this when the rewards were shown.
    void updateLastDiceBattleToAfterStory();
    // Call this when the player leaves the battle for good; prepareFloor() then moves the party.
    void updateLastDiceBattleToFinish();
    void updateLastDiceBattleToClose();  // the next battle gets a new record

private:
    std::optional<DungeonBaseEntity> getBaseInfo(int eventId) const;
    std::optional<DungeonMapEntity> selectBossMapInfo(int eventId, int floor) const;
    bool moveToFloor(int eventId, int floor);  // false: the floor has no map
    void addPlayerDungeonHistoryIfNeeded(const DungeonMapEntity& map, int floor);

    static std::vector<CharaType> parseCharas(const std::string& list);  // such as "1,3"
    void initPlayerEventCharaListInFirstDungeon(int eventId);

    int getItemCountForWin(int eventId) const;
    int getBossRewardGroupId(int eventId) const;
    std::string getBossRewardPhrase(int eventId) const;
    // `detailId`: the reward's number in the group.
    std::vector<BonusItemDTO> getBossRewardList(int eventId, int groupId, int detailId) const;
    DungeonDiceBattleResultDTO grantEventItems(int eventId);
    void earnBossReward(int eventId, DungeonDiceBattleResultDTO& result);
    void sendEventWithBossInfo(int eventId, const std::string& action) const;  // for the analytics

    // Also saves the record.
    void updateLastDiceBattle(const std::function<void(PlayerDungeonDiceBattleEntity& record)>& change);
    void updateLastDiceBattleToRetry();
    const PlayerDungeonDiceBattleEntity* findLastBattle(int eventId) const;
    const PlayerDungeonDiceBattleEntity* findLastBattleInCurrentDungeon() const;
    // Null if the last battle was on another floor.
    const PlayerDungeonDiceBattleEntity* findLastBattleOnCurrentFloor(int eventId) const;
    int getNextBattleId(int eventId) const;
    std::int64_t getRemainingBossHp(const PlayerDungeonDiceBattleEntity& record, std::int64_t maxHp) const;
    void loadBoss(DiceBattleDTO& battle, const PlayerDungeonDiceBattleEntity& record) const;
    void loadPartyStrength(DiceBattleDTO& battle, const PlayerDungeonDiceBattleEntity& record) const;
    void loadMembers(DiceBattleDTO& battle, int eventId) const;
    DungeonDiceBattleResultDTO grantRewardsAndStoreWin(PlayerDungeonDiceBattleEntity& record);
    // Called after a restart, to show the rewards again.
    DungeonDiceBattleResultDTO readGrantedRewards(const PlayerDungeonDiceBattleEntity& record) const;

    PlayerTableCache<PlayerDungeonDiceBattleEntity> _battles;
    PlayerTableCache<PlayerDungeonHistoryEntity> _history;
};
