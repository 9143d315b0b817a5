#include "Service/Dungeon/DiceBattleService.h"
#include "Utils/MathUtil.h"
#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

using namespace PWUtils::MathUtil;
using Status = DiceBattleTurnStatusDTO;

static bool drawChance(double probability) { return getRandom_0_1() < probability; }

static void applyDamage(Status& side, Status::Damage type, std::int64_t damage) {
    side.dmgType = type;
    side.dmg = damage;
    side.nextHp = std::max<std::int64_t>(side.currHp - damage, 0);
}

// Missing or impossible dice count as a six, so that the turn goes on.
static std::vector<int> withValidFaces(std::vector<int> dice) {
    constexpr int six = 6;
    if (dice.empty()) return {six};
    for (int& face : dice)
        if (face < 1 || face > six) face = six;
    return dice;
}

// Decides a turn of the battle before the player sees it: the party's attack, and then the boss's.
const DiceBattleTurnInfoDTO& DiceBattleService::getNextTurnInfo(std::vector<int> dice) {
    turnInfo = {};
    turnInfo.diceNumList = withValidFaces(std::move(dice));
    const int diceSum = std::accumulate(turnInfo.diceNumList.begin(), turnInfo.diceNumList.end(), 0);

    const DiceBattleTurnSeqDTO partyAttack = computePartyAttack(diceSum);
    turnInfo.seqList.push_back(partyAttack);
    if (partyAttack.bossInfo.nextHp == 0) {
        turnInfo.result = DiceBattleResult::Win;
        return turnInfo;
    }
    const DiceBattleTurnSeqDTO bossAttack = computeBossAttack(partyAttack);
    turnInfo.seqList.push_back(bossAttack);
    if (bossAttack.partyInfo.nextHp == 0) turnInfo.result = DiceBattleResult::Lose;
    return turnInfo;
}

// The party attacks with dice: the higher their sum, the more HP the boss loses. The party's clothes add a bonus
// (atkBonusPer).
DiceBattleTurnSeqDTO DiceBattleService::computePartyAttack(int diceSum) const {
    const DiceBattleDTO& battle = diceBattleInfo;
    DiceBattleTurnSeqDTO step;
    step.seqType = DiceBattleTurnSeqDTO::Party;
    step.bossInfo = {.maxHp = battle.bossMaxHp, .currHp = battle.bossCurrHp, .nextHp = battle.bossCurrHp};
    step.partyInfo = {.maxHp = battle.partyMaxHp, .currHp = battle.partyCurrHp, .nextHp = battle.partyCurrHp};

    const bool isCritical = drawChance(battle.criticalRate);
    double damage = std::ceil(static_cast<double>(battle.partyAtk * diceSum) * (1 + battle.atkBonusPer));
    if (isCritical) damage = std::ceil(damage * battle.criticalDmgRate);
    applyDamage(step.bossInfo, isCritical ? Status::Critical : Status::Hit, static_cast<std::int64_t>(damage));
    return step;
}

// Unless it is beaten, the boss strikes back after the party's attack, but may miss.
DiceBattleTurnSeqDTO DiceBattleService::computeBossAttack(const DiceBattleTurnSeqDTO& partyAttack) const {
    const DungeonBossCharaEntity& boss = diceBattleInfo.boss;
    DiceBattleTurnSeqDTO step = partyAttack;
    step.seqType = DiceBattleTurnSeqDTO::Boss;
    // The boss is not hit now: its HP stays what the party's attack has left.
    step.bossInfo.dmgType = Status::None;
    step.bossInfo.currHp = step.bossInfo.nextHp;

    const double variation = getRandomReal(-boss.dice_battle_boss_atk_factor, boss.dice_battle_boss_atk_factor);
    const double damage = static_cast<double>(diceBattleInfo.bossAtk) * (1 + variation);
    const bool isMiss = drawChance(boss.dice_battle_miss_rate);
    if (isMiss)
        applyDamage(step.partyInfo, Status::Miss, 0);
    else
        applyDamage(step.partyInfo, Status::Hit, static_cast<std::int64_t>(damage));
    return step;
}

// A turn is decided before the player sees it. Only afterwards do both sides lose the HP that it has cost them.
void DiceBattleService::commitTurnInfo() {
    if (turnInfo.seqList.empty()) return;
    const DiceBattleTurnSeqDTO& lastAttack = turnInfo.seqList.back();
    DiceBattleDTO& battle = diceBattleInfo;
    // After a restart, new master data or other clothes may have lowered the maximum, which the HP must not exceed.
    battle.bossCurrHp = std::min(lastAttack.bossInfo.nextHp, battle.bossMaxHp);
    battle.partyCurrHp = std::min(lastAttack.partyInfo.nextHp, battle.partyMaxHp);
}

void DiceBattleService::setRetry() { diceBattleInfo.partyCurrHp = diceBattleInfo.partyMaxHp; }
