// DungeonService: how bosses recover, the stories around their battles, and their rewards.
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
#include "Utils/Draw.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include <cmath>

using PWUtils::TimeUtil::getNow;

static int floorIn(int eventId) { return events()->getProgress(eventId).floor_count; }

DungeonBossCharaEntity DungeonService::getCurrBossCharaInfo(int eventId) const {
    return rowOrBlank<DungeonBossCharaEntity>(getCurrMapInfo(eventId).dungeon_boss_chara_id);
}

// A boss that has won recovers its HP at a constant rate.
DungeonBossRecoverDTO DungeonService::getBossRecoverInfo(int eventId) const {
    DungeonBossCharaEntity boss = getCurrBossCharaInfo(eventId);
    DungeonBossRecoverDTO recovery;
    recovery.bossMaxHp = floorIn(eventId) * boss.hp_base;
    const PlayerDungeonDiceBattleEntity* battle = lastBattleOnFloor(eventId);
    int duration = boss.dice_battle_full_recover_duration;
    if (!battle || battle->state != battle->Registered || duration <= 0 || recovery.bossMaxHp <= 0 ||
        getNow() >= battle->battle_ended_at + duration)
        return recovery;
    recovery.recoverHpPerSec = static_cast<double>(recovery.bossMaxHp) / duration;
    double missing = static_cast<double>(recovery.bossMaxHp - battle->last_boss_hp);
    recovery.recoverCompletedAt =
        battle->battle_ended_at + static_cast<std::int64_t>(std::ceil(missing / recovery.recoverHpPerSec));
    return recovery;
}

// ---- Stories ----

static int unlessSeen(int story, int eventId) {
    return story > 0 && !game()->hasPlayerEventStory(story, eventId) ? story : 0;
}

int DungeonService::getCurrDiceBattlePreStoryId(int eventId) const {
    return unlessSeen(getCurrMapInfo(eventId).story_id_pre_battle, eventId);
}

int DungeonService::getCurrDiceBattleAfterStoryId(int eventId) const {
    return unlessSeen(getCurrMapInfo(eventId).story_id_after_battle, eventId);
}

// ---- Rewards ----

int DungeonService::getBossItemCount(int eventId) const {
    const DungeonParamEntity& rules = game()->getDungeonParam();
    int floor = floorIn(eventId);
    bool isLarge = getCurrMapInfo(eventId).hasLargeBoss();
    for (const DungeonBossRewardItemEntity& reward : allRows<DungeonBossRewardItemEntity>())
        if (reward.target_floor_start <= floor && floor <= reward.target_floor_end)
            return static_cast<int>(
                std::ceil(reward.item_count * (isLarge ? rules.boss_reward_factor_l : rules.boss_reward_factor_m)));
    return 0;
}

// Returns 0 when the boss has no special reward.
int DungeonService::getBossRewardGroupId(int eventId) const {
    int floor = floorIn(eventId);
    std::string boss = getCurrMapInfo(eventId).boss_type;
    if (boss.empty() || boss == DungeonMapEntity::noBoss) return 0;
    for (const DungeonBossRewardEntity& reward : allRows<DungeonBossRewardEntity>())
        if (reward.event_id == eventId && reward.boss_type == boss && reward.floor_start <= floor &&
            floor <= reward.floor_end)
            return reward.reward_gorup_id;
    return 0;
}

static std::vector<DungeonBossRewardDetailEntity> rewardsOf(int group) {
    if (group <= 0) return {};
    return rowsWhere<DungeonBossRewardDetailEntity>([group](auto& reward) { return reward.reward_group_id == group; });
}

std::string DungeonService::getBossRewardPhrase(int eventId) const {
    using PWUtils::StringUtil::replaceWord;
    const std::string floor = std::to_string(floorIn(eventId));
    const std::string phrase = replaceWord(GiftBoxService::getPhrase(GiftBoxService::Phrase::DungeonBoss), "{boss}",
                                           getCurrBossCharaInfo(eventId).name);
    return replaceWord(replaceWord(phrase, "{level}", floor), "{floor}", floor);
}

static std::vector<BonusItemDTO> describe(const std::vector<DungeonBossRewardDetailEntity>& rewards,
                                          const std::string& title) {
    std::vector<BonusItemDTO> items;
    for (const auto& reward : rewards) items.emplace_back(ZutaUtils::DataUtil::getBonusItem(reward)).text = title;
    return items;
}

std::vector<BonusItemDTO> DungeonService::getBossRewardList(int eventId, int group, int detail) const {
    auto rewards = rewardsOf(group);
    std::erase_if(rewards, [detail](auto& reward) { return reward.reward_detail_id != detail; });
    return describe(rewards, getBossRewardPhrase(eventId));
}

std::vector<BonusItemDTO> DungeonService::getCurrBossRewardCandidateList(int eventId) const {
    return describe(rewardsOf(getBossRewardGroupId(eventId)), getBossRewardPhrase(eventId));
}

// Draws one detail group of the boss's reward group and puts all its items in the gift box.
void DungeonService::earnBossReward(int eventId, DungeonDiceBattleResultDTO& result) {
    result.rewardGroupId = getBossRewardGroupId(eventId);
    auto candidates = rewardsOf(result.rewardGroupId);
    const auto* drawn = Draw::weighted(candidates, [](auto& reward) { return reward.prob; });
    result.rewardDetailGroupId = drawn ? drawn->reward_detail_id : 0;
    result.bossRewardList = getBossRewardList(eventId, result.rewardGroupId, result.rewardDetailGroupId);
    for (const BonusItemDTO& item : result.bossRewardList)
        game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::DungeonBoss, item, item.text, eventId);
}

// ---- Analytics ----

// For maps that are not tied to one floor, the level is reported in groups of ten.
void DungeonService::sendEventWithBossInfo(int eventId, const std::string& action) const {
    DungeonMapEntity map = getCurrMapInfo(eventId);
    if (map.dungeon_boss_chara_id <= 0) return;
    int level = floorIn(eventId);
    std::string boss = "boss_id:" + std::to_string(map.dungeon_boss_chara_id);
    CommonService::sendEvent(action, map.floor != 0 ? boss + "-lv:" + std::to_string(level)
                                                    : boss + "-lvg:" + std::to_string(std::max(level / 10 * 10, 1)));
}
