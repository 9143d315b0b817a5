#include "Service/Dungeon/DiceBattleService.h"
#include "Utils/MathUtil.h"
#include <algorithm>
#include <cmath>
#include <numeric>

using namespace PWUtils::MathUtil;
using Status = DiceBattleTurnStatusDTO;

static bool happens(double rate) { return getRandom_0_1() < rate; }

static void hit(Status& side, Status::Damage type, std::int64_t damage) {
    side.dmgType = type;
    side.dmg = damage;
    side.nextHp = std::max<std::int64_t>(side.currHp - damage, 0);
}

const DiceBattleTurnInfoDTO& DiceBattleService::getNextTurnInfo(std::vector<int> dice) {
    if (dice.empty()) dice = {6};
    for (int& die : dice)
        if (die < 1 || die > 6) die = 6;

    turnInfo = {};
    turnInfo.diceNumList = dice;
    turnInfo.seqList.push_back(attackBoss(std::accumulate(dice.begin(), dice.end(), 0)));
    if (turnInfo.seqList.back().bossInfo.nextHp == 0) {
        turnInfo.result = DiceBattleResult::Win;
        return turnInfo;
    }
    turnInfo.seqList.push_back(attackParty(turnInfo.seqList.front()));
    if (turnInfo.seqList.back().partyInfo.nextHp == 0) turnInfo.result = DiceBattleResult::Lose;
    return turnInfo;
}

DiceBattleTurnSeqDTO DiceBattleService::attackBoss(int diceSum) const {
    const DiceBattleDTO& battle = diceBattleInfo;
    DiceBattleTurnSeqDTO step;
    step.seqType = step.Party;
    step.bossInfo = {Status::None, 0, battle.bossMaxHp, battle.bossCurrHp, battle.bossCurrHp};
    step.partyInfo = {Status::None, 0, battle.partyMaxHp, battle.partyCurrHp, battle.partyCurrHp};

    bool isCritical = happens(battle.criticalRate);
    double damage = std::ceil(static_cast<double>(battle.partyAtk * diceSum) * (1 + battle.atkBonusPer));
    if (isCritical) damage = std::ceil(damage * battle.criticalDmgRate);
    hit(step.bossInfo, isCritical ? Status::Critical : Status::Hit, static_cast<std::int64_t>(damage));
    return step;
}

DiceBattleTurnSeqDTO DiceBattleService::attackParty(const DiceBattleTurnSeqDTO& previous) const {
    const DungeonBossCharaEntity& boss = diceBattleInfo.boss;
    DiceBattleTurnSeqDTO step = previous;
    step.seqType = step.Boss;
    step.bossInfo.dmgType = Status::None;
    step.bossInfo.currHp = step.bossInfo.nextHp;

    double spread = getRandomReal(-boss.dice_battle_boss_atk_factor, boss.dice_battle_boss_atk_factor);
    if (happens(boss.dice_battle_miss_rate))
        hit(step.partyInfo, Status::Miss, 0);
    else
        hit(step.partyInfo, Status::Hit,
            static_cast<std::int64_t>(static_cast<double>(diceBattleInfo.bossAtk) * (1 + spread)));
    return step;
}

void DiceBattleService::commitTurnInfo() {
    if (turnInfo.seqList.empty()) return;
    // A turn that was decided before a restart may know higher maxima.
    DiceBattleDTO& battle = diceBattleInfo;
    battle.bossCurrHp = std::min(turnInfo.seqList.back().bossInfo.nextHp, battle.bossMaxHp);
    battle.partyCurrHp = std::min(turnInfo.seqList.back().partyInfo.nextHp, battle.partyMaxHp);
}

void DiceBattleService::setRetry() { diceBattleInfo.partyCurrHp = diceBattleInfo.partyMaxHp; }
