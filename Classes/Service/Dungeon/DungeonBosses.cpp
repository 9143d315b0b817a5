// The part of DungeonService for the bosses: how they recover, the stories around their battles, and their rewards.
#include "DataModel/Dungeon/DungeonBossRewardDetailEntity.h"
#include "DataModel/Dungeon/DungeonBossRewardEntity.h"
#include "DataModel/Dungeon/DungeonBossRewardItemEntity.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "DataModel/Rows.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/Random.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include <cmath>

using PWUtils::TimeUtil::getNow;

static int currentFloor(int eventId) { return events()->getProgress(eventId).floor_count; }

DungeonBossCharaEntity DungeonService::getCurrBossCharaInfo(int eventId) const {
    return rowOrBlank<DungeonBossCharaEntity>(getCurrMapInfo(eventId).dungeon_boss_chara_id);
}

// After a lost battle, the boss recovers while the party walks back to it. This tells how many HP it gets back each
// second, and when it has all of them again.
DungeonBossRecoverDTO DungeonService::getBossRecoverInfo(int eventId) const {
    const DungeonBossCharaEntity boss = getCurrBossCharaInfo(eventId);
    const std::int64_t maxHp = currentFloor(eventId) * boss.hp_base;
    const DungeonBossRecoverDTO notRecovering{.bossMaxHp = maxHp};
    // The record is already that of the next battle, for which the party is on its way. Until the party arrives,
    // last_boss_hp and battle_ended_at tell how the lost battle has ended: the HP that the boss had left, and the time.
    const PlayerDungeonDiceBattleEntity* battle = findLastBattleOnCurrentFloor(eventId);
    const bool isPartyOnItsWay = battle && !battle->isBossReached();
    if (!isPartyOnItsWay) return notRecovering;

    const std::int64_t hpAfterLostBattle = battle->last_boss_hp;  // 0: the party has never fought this boss
    const std::int64_t lostBattleEndedAt = battle->battle_ended_at;
    const int secondsFromZeroHp = boss.dice_battle_full_recover_duration;
    const bool canRecover = hpAfterLostBattle > 0 && maxHp > 0 && secondsFromZeroHp > 0;
    if (!canRecover) return notRecovering;

    const double hpPerSecond = static_cast<double>(maxHp) / secondsFromZeroHp;
    const double missingHp = static_cast<double>(maxHp - hpAfterLostBattle);
    const auto seconds = static_cast<std::int64_t>(std::ceil(missingHp / hpPerSecond));
    return {.bossMaxHp = maxHp, .recoverCompletedAt = lostBattleEndedAt + seconds, .recoverHpPerSec = hpPerSecond};
}

// ---- Stories ----

static int getUnseenStoryId(int storyId, int eventId) {
    const bool isUnseen = storyId > 0 && !game()->hasPlayerEventStory(storyId, eventId);
    return isUnseen ? storyId : 0;
}

int DungeonService::getCurrDiceBattlePreStoryId(int eventId) const {
    return getUnseenStoryId(getCurrMapInfo(eventId).story_id_pre_battle, eventId);
}

int DungeonService::getCurrDiceBattleAfterStoryId(int eventId) const {
    return getUnseenStoryId(getCurrMapInfo(eventId).story_id_after_battle, eventId);
}

// ---- Rewards ----

// How many event items the player gets for beating this floor's boss, without the bonus for event furniture in the
// rooms.
int DungeonService::getItemCountForWin(int eventId) const {
    const DungeonParamEntity& rules = game()->getDungeonParam();
    const bool isLarge = getCurrMapInfo(eventId).hasLargeBoss();
    const double factor = isLarge ? rules.boss_reward_factor_l : rules.boss_reward_factor_m;
    const int floor = currentFloor(eventId);
    for (const DungeonBossRewardItemEntity& reward : allRows<DungeonBossRewardItemEntity>())
        if (reward.target_floor_start <= floor && floor <= reward.target_floor_end)
            return static_cast<int>(std::ceil(reward.item_count * factor));
    return 0;
}

// The special reward for beating the boss is drawn from this group. 0: there is none.
int DungeonService::getBossRewardGroupId(int eventId) const {
    const int floor = currentFloor(eventId);
    const std::string bossType = getCurrMapInfo(eventId).boss_type;
    if (bossType.empty() || bossType == DungeonMapEntity::noBoss) return 0;
    for (const DungeonBossRewardEntity& reward : allRows<DungeonBossRewardEntity>()) {
        const bool isForFloor = reward.floor_start <= floor && floor <= reward.floor_end;
        if (reward.event_id == eventId && reward.boss_type == bossType && isForFloor) return reward.reward_gorup_id;
    }
    return 0;
}

static std::vector<DungeonBossRewardDetailEntity> getRewardsOfGroup(int groupId) {
    if (groupId <= 0) return {};
    return rowsWhere<DungeonBossRewardDetailEntity>(
        [groupId](const auto& reward) { return reward.reward_group_id == groupId; });
}

// The gift box shows this text beside the reward for beating the boss.
std::string DungeonService::getBossRewardPhrase(int eventId) const {
    using PWUtils::StringUtil::replaceWord;
    const std::string floor = std::to_string(currentFloor(eventId));
    std::string phrase = GiftBoxService::getPhrase(GiftBoxService::Phrase::DungeonBoss);
    phrase = replaceWord(phrase, "{boss}", getCurrBossCharaInfo(eventId).name);
    phrase = replaceWord(phrase, "{level}", floor);  // on each floor, the boss's level is the floor's number
    return replaceWord(phrase, "{floor}", floor);
}

static std::vector<BonusItemDTO> toBonusItems(const std::vector<DungeonBossRewardDetailEntity>& rewards,
                                              const std::string& title) {
    std::vector<BonusItemDTO> items;
    for (const auto& reward : rewards) items.emplace_back(ZutaUtils::DataUtil::getBonusItem(reward)).text = title;
    return items;
}

std::vector<BonusItemDTO> DungeonService::getBossRewardList(int eventId, int groupId, int detailId) const {
    auto rewards = getRewardsOfGroup(groupId);
    std::erase_if(rewards, [detailId](const auto& reward) { return reward.reward_detail_id != detailId; });
    return toBonusItems(rewards, getBossRewardPhrase(eventId));
}

std::vector<BonusItemDTO> DungeonService::getCurrBossRewardCandidateList(int eventId) const {
    return toBonusItems(getRewardsOfGroup(getBossRewardGroupId(eventId)), getBossRewardPhrase(eventId));
}

// After a win, the player gets one of the boss's special rewards, drawn at random, if there are any. `result` tells the
// battle's screen what to show.
void DungeonService::earnBossReward(int eventId, DungeonDiceBattleResultDTO& result) {
    const int groupId = getBossRewardGroupId(eventId);  // 0: this boss has no special reward
    // Each candidate is an item. Items with the same reward_detail_id are one reward, which the player gets as a whole:
    // so one item is drawn, and brings all others of its reward along.
    const auto candidates = getRewardsOfGroup(groupId);
    const DungeonBossRewardDetailEntity* drawnItem =
        Random::oneByWeight(candidates, [](const auto& reward) { return reward.prob; });
    const int rewardId = drawnItem ? drawnItem->reward_detail_id : 0;  // 0: no reward
    const std::vector<BonusItemDTO> items = getBossRewardList(eventId, groupId, rewardId);
    for (const BonusItemDTO& item : items)
        game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::DungeonBoss, item, item.text, eventId);

    // If the game restarts now, the screen finds the same reward again by these two ids.
    result.rewardGroupId = groupId;
    result.rewardDetailGroupId = rewardId;
    result.bossRewardList = items;
}

// ---- Analytics ----

static int getFirstFloorOfGroup(int floor) {
    const int roundedDown = floor / 10 * 10;
    return std::max(roundedDown, 1);
}

// For the analytics: "boss_id:3-lv:20" or, if many floors use the map, "boss_id:3-lvg:20" for the floors 20 to 29.
void DungeonService::sendEventWithBossInfo(int eventId, const std::string& action) const {
    const DungeonMapEntity map = getCurrMapInfo(eventId);
    if (map.dungeon_boss_chara_id <= 0) return;
    std::string description = "boss_id:" + std::to_string(map.dungeon_boss_chara_id);
    const int level = currentFloor(eventId);
    if (map.isForOneFloor())
        description += "-lv:" + std::to_string(level);
    else
        description += "-lvg:" + std::to_string(getFirstFloorOfGroup(level));
    CommonService::sendEvent(action, description);
}
