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

// How a boss that has won recovers its HP.
struct DungeonBossRecoverDTO {
    std::int64_t bossMaxHp = 0;  // 0: the floor has no boss
    std::int64_t recoverCompletedAt = 0;
    double recoverHpPerSec = 0;  // 0: the boss is at full HP

    std::int64_t hpAt(std::int64_t time) const {
        double missing = static_cast<double>(std::max<std::int64_t>(recoverCompletedAt - time, 0)) * recoverHpPerSec;
        return static_cast<std::int64_t>(static_cast<double>(bossMaxHp) - missing);
    }
};

// Dungeons are events whose board has floors. Each floor ends with a boss, whom the party fights with dice: a win leads
// to the next floor and frees characters, who join the party. What the party collects makes it stronger.
class DungeonService : public engine::Ref {
public:
    bool init() override;

    bool isInDungeonMap() const;              // a dungeon's board is being played
    void initEventInfoIfNeeded(int eventId);  // makes a new player's first floor, party and boss
    std::vector<std::string> getRuleImagePaths(int eventId) const;
    bool markAreaSeen(int eventId);  // true once, when the party has come to another floor or area
    // Call before the board opens. Applies the result of a finished battle and returns it, and gives the floor its
    // boss.
    DiceBattleResult enterFloor(int eventId);

    // ---- Floors: each keeps the map that it was given first ----
    DungeonMapEntity getCurrMapInfo(int eventId) const;  // empty when there is none; likewise the boss below
    std::optional<DungeonMapTmxEntity> getCurrMapTmxInfo(int eventId) const;
    std::string getCurrMapTmxPath(int eventId) const;  // "" when there is none
    engine::Color getMapGroundColor(int eventId) const;
    int getCurrStartSquareId(int eventId) const;
    std::string getCurrAreaName(int eventId) const;
    bool isInBonusArea(int eventId) const;
    bool canGoBackFloor(int eventId) const;
    void increaseFloorCount(int eventId);  // these two only change the number; then call setNextMapInfo()
    void decreaseFloorCount(int eventId);
    void setNextMapInfo(int eventId);
    void initMapInfoIfNeeded(int eventId);
    void returnInitPosInCurrMap(int eventId);
    void resetCurrSteps(int eventId);

    // ---- Bonus areas: the way out leads back to where the party came from ----
    bool selectBonusMapInfo(int eventId);  // enters one; false when the event has none
    void setReturnMapInfo(int eventId);

    // ---- The party: those whom the player has freed. All other events have the party that the player chooses ----
    bool canCharaJoinParty(int eventId, CharaType chara) const;
    // The character that this floor's boss holds captive, and her clothes.
    std::optional<std::pair<CharaType, int>> getCurrRescueChara(int eventId) const;
    void setCharaJoinPartyFlags(int eventId, CharaType chara, bool isInParty);
    // Adds who is missing from the party: of those who are there from the start, or were freed on earlier floors.
    void fixCaravan(int eventId);
    DungeonPartyParameterDTO getPartyParameter(int eventId, int experience) const;
    // The bonus of a member's clothes.
    DungeonBonusParameter getPartyBonusParameter(int eventId, CharaType chara) const;
    DungeonBonusParameter getClothesBonusParameter(int eventId, int clothesId) const;
    bool canBringPartyLevelUp(int eventId) const;  // its level has risen since the player was last told
    double getExpPercent(int eventId) const;

    // ---- The boss of the current floor ----
    DungeonBossCharaEntity getCurrBossCharaInfo(int eventId) const;
    std::vector<BonusItemDTO> getCurrBossRewardCandidateList(int eventId) const;
    DungeonBossRecoverDTO getBossRecoverInfo(int eventId) const;
    // The stories before and after the battle, unless the player has seen them; 0 is none.
    int getCurrDiceBattlePreStoryId(int eventId) const;
    int getCurrDiceBattleAfterStoryId(int eventId) const;

    // ---- Battles: stored at every step, so that a restart goes on at the same place ----
    std::optional<PlayerDungeonDiceBattleEntity> getLastPlayerDiceBattleInfo() const;  // in the dungeon that is played
    bool hasSuspendDiceBattleInfo(int eventId) const;  // a battle on this floor has begun and is not over
    // A win leads to the next floor, a loss to this floor's start. Returns Undecided when no battle has finished.
    DiceBattleResult applyBattleResult(int eventId);
    void registerCurrFloorNewBossInfoIfNeeded(int eventId);
    void closeDiceBattleByEventId(int eventId);  // also forgets who won
    void correctFutureTimes();                   // for a clock that was ahead when a battle ended
    bool isConquered(int eventId) const;         // the last boss is beaten, and the tale told to its end

    // These act on the last battle in the dungeon that is played. DiceBattleService holds it while it is fought.
    void setDiceBattleStartInfo(int eventId);  // fills in both sides
    void updateLastDiceBattleToActive();
    // Decides a turn and stores it before it is played. A second die uses up an item.
    const DiceBattleTurnInfoDTO& decideTurn(const std::vector<int>& dice);
    bool resumeTurn();           // true when a turn decided before a restart has to be played
    DiceBattleResult endTurn();  // call after the turn has been played
    DungeonDiceBattleResultDTO updateLastDiceBattleToWin();  // grants the rewards, once
    void updateLastDiceBattleToLose();
    bool retryByOden();                                    // false: the player has too few, or it is too late
    std::optional<CoinPurchase> getRetryPurchase() const;  // nullopt: it is too late
    void grantRetry();                                     // grants a retry that was bought with coins
    void updateLastDiceBattleToAfterStory();
    void updateLastDiceBattleToFinish();
    void updateLastDiceBattleToClose();

private:
    std::optional<DungeonBaseEntity> getBaseInfo(int eventId) const;
    std::optional<DungeonMapEntity> selectBossMapInfo(int eventId, int floor) const;
    void addPlayerDungeonHistoryIfNeeded(const DungeonMapEntity& map, int floor);

    static std::vector<CharaType> parseCharas(const std::string& list);
    void initPlayerEventCharaListInFirstDungeon(int eventId);

    int getBossItemCount(int eventId) const;
    int getBossRewardGroupId(int eventId) const;
    std::string getBossRewardPhrase(int eventId) const;
    std::vector<BonusItemDTO> getBossRewardList(int eventId, int group, int detail) const;
    void earnEventItems(int eventId, DungeonDiceBattleResultDTO& result);
    void earnBossReward(int eventId, DungeonDiceBattleResultDTO& result);
    void sendEventWithBossInfo(int eventId, const std::string& action) const;

    void updateLastDiceBattle(const std::function<void(PlayerDungeonDiceBattleEntity& record)>& change);
    void updateLastDiceBattleToRetry();
    const PlayerDungeonDiceBattleEntity* lastBattleIn(int eventId) const;
    const PlayerDungeonDiceBattleEntity* currentBattle() const;
    const PlayerDungeonDiceBattleEntity* lastBattleOnFloor(int eventId) const;
    std::int64_t getBossHp(const PlayerDungeonDiceBattleEntity& record, std::int64_t maximum) const;
    void fillBoss(DiceBattleDTO& battle, const PlayerDungeonDiceBattleEntity& record) const;
    void fillParty(DiceBattleDTO& battle, const PlayerDungeonDiceBattleEntity& record) const;

    PlayerTableCache<PlayerDungeonDiceBattleEntity> _battles;
    PlayerTableCache<PlayerDungeonHistoryEntity> _history;
};
