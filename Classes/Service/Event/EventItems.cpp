// The part of EventService for earning event items, and for the rewards that they bring.
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Rows.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Game/DebugService.h"
#include "Service/OpenRows.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/Balance.h"
#include "Service/Shop/GiftBoxService.h"
#include "Utils/StringUtil.h"
#include <algorithm>
#include <cmath>

// ---- Earning ----

int EventService::getBaseEarnings(int eventId, int steps) const {
    return steps * getEventInfo(eventId).item_count_factor * debug().eventItemFactor;
}

static double factorOf(const MakeOverItemDTO& item, const std::vector<EventFurnitureEntity>& bonuses) {
    const int itemId = item.getCommonMakeOverItemEntity().id;
    for (const EventFurnitureEntity& bonus : bonuses)
        if (bonus.type == static_cast<int>(item.type) && bonus.item_id == itemId) return bonus.factor;
    return 0;
}

// Event furniture in the rooms lets the player win more event items: with 0.1, 10 % more. Each copy in use counts.
double EventService::getAddItemCountFactor() const {
    const auto bonuses = openRows<EventFurnitureEntity>();
    if (bonuses.empty()) return 0;
    double sum = 0;
    for (const MakeOverItemDTO& item : rooms()->getInUseAllMakeOverItemInfoList()) {  // each kind once
        const double factor = factorOf(item, bonuses);
        if (factor != 0) sum += factor * rooms()->getInUseCount(item);
    }
    return sum;
}

int EventService::getBonusEarnings(int base) const {
    constexpr double tolerance = 1e-9;  // for rounding errors: three times 10 % of 10 must be 3, not slightly more
    return static_cast<int>(std::ceil(base * getAddItemCountFactor() - tolerance));
}

std::string EventService::getAddItemCountFactorString() const {
    const long percent = std::lround(getAddItemCountFactor() * 100);
    return percent == 0 ? "" : std::to_string(percent);
}

std::optional<EventFurnitureEntity> EventService::getEventFactorInfo(MakeOverItemType type, int itemId) const {
    const auto bonuses = openRowsWhere<EventFurnitureEntity>([=](const EventFurnitureEntity& bonus) {
        return bonus.type == static_cast<int>(type) && bonus.item_id == itemId;
    });
    return bonuses.empty() ? std::nullopt : std::optional(bonuses.front());
}

// `comment` describes a room item. If the item lets the player win more event items, the result also says so.
std::string EventService::getEventFactorComment(MakeOverItemType type, int itemId, const std::string& comment) const {
    using PWUtils::StringUtil::replaceWord;
    const std::optional<EventFurnitureEntity> bonus = getEventFactorInfo(type, itemId);
    const EventWordParamEntity words = getSharedTexts();
    const bool areWordsMissing = words.event_factor_text_prefix.empty();
    if (!bonus || areWordsMissing) return comment;
    // The item's description in the master data may mention the bonus already.
    const bool hasBonusLine = comment.find(words.event_factor_text_prefix) != std::string::npos;
    if (hasBonusLine) return comment;

    std::string line = replaceWord(words.event_factor_text, "{item}", getEventInfo(bonus->event_id).eve_item_name);
    return comment + replaceWord(line, "{percent}", std::to_string(bonus->percent()));
}

// Called when the player gets event items. Their number is the score in the event's ranking and, in a dungeon, the
// party's experience.
static void addItems(PlayerEventEntity& progress, std::int64_t gained) {
    // A dungeon's board announces when the party has reached a new level. For this, prev_item_count keeps how many
    // items there were when the player last saw the level. So only the first gain since then sets it.
    const bool hasOldNumber = progress.prev_item_count.has_value();
    if (!hasOldNumber) progress.prev_item_count = progress.item_count;
    changeBalance(progress.item_count, gained);
    // If the event was extended after its end, the player may already have got the doll tickets for the final rank. The
    // new score then earns tickets again.
    const bool hasNewScore = gained != 0 && events()->isEventMapOpen(progress.event_id);
    if (hasNewScore) progress.is_doll_ticket_received = false;
}

// Gives the player event items: the `base` number, and a `bonus` for event furniture in the rooms. At present, it makes
// no difference whether they were won on the board or are a gift (AddScoreType).
bool EventService::addItemCount(int eventId, int base, int bonus, AddScoreType) {
    // Once no event is open, the items are lost. But if the event has ended during a turn, the party is still on its
    // board, and this turn's items count.
    const bool isOnEventBoard = getIsEventMapMode();
    if (!isLatestEventMapOpen() && !isOnEventBoard) return false;

    const std::int64_t gained = std::int64_t{base} + bonus;
    Transaction transaction;
    addItems(getProgress(eventId), gained);
    earnEventItemRewardIfNeeded(eventId);
    game()->savePlayerData();
    if (gained != 0) ranking.sendRankingScore(eventId);
    transaction.commit();
    return true;
}

int EventService::getRoundReward(int eventId) {
    const EventBaseEntity event = getEventInfo(eventId);
    const int countedRounds = std::min(event.round_count_limit, getProgress(eventId).round_count);
    return countedRounds * event.round_reward_factor;
}

// ---- Rewards ----

// What the player earns at certain numbers of event items. Leaves out rewards that should repeat (need_loop), as the
// game does not support them.
std::vector<EventItemRewardDTO> EventService::getEventItemRewardList(int eventId) const {
    std::vector<EventItemRewardDTO> rewards;
    std::string itemName = getEventInfo(eventId).eve_item_name;
    for (const EventItemRewardEntity& row : allRows<EventItemRewardEntity>())
        if (row.event_id == eventId && !row.need_loop)
            rewards.push_back({ZutaUtils::DataUtil::getBonusItem(row), row, itemName});
    return rewards;
}

// The rewards that the player has enough event items for, but has not earned yet.
static std::vector<EventItemRewardDTO> findNewRewards(const PlayerEventEntity& progress,
                                                      const std::vector<EventItemRewardDTO>& rewards) {
    if (rewards.empty()) return {};
    std::vector<EventItemRewardDTO> newRewards;
    const int firstId = rewards.front().reward.id;
    // Rewards are earned in the order of their ids, which have no gaps. So the save only has the id of the last one,
    // and the next id is that of the next reward.
    int nextId = std::max(firstId, progress.earned_item_reward_id + 1);
    for (const EventItemRewardDTO& candidate : rewards) {
        const bool isNext = candidate.reward.id == nextId;
        const bool hasEnoughItems = progress.item_count >= candidate.reward.reward_score;
        if (!isNext) continue;       // earned before
        if (!hasEnoughItems) break;  // the later ones have to wait for this one
        newRewards.push_back(candidate);
        ++nextId;
    }
    return newRewards;
}

// Called when the party may have won event items: at certain numbers of them, the player earns a reward.
void EventService::earnEventItemRewardIfNeeded(int eventId) {
    PlayerEventEntity& progress = getProgress(eventId);
    const auto newRewards = findNewRewards(progress, getEventItemRewardList(eventId));
    if (newRewards.empty()) return;
    for (const EventItemRewardDTO& earned : newRewards)
        CommonService::sendEvent("eventGetItem-" + std::to_string(eventId), std::to_string(earned.reward.id));
    Transaction transaction;
    progress.earned_item_reward_id = newRewards.back().reward.id;
    saveEventItemReward(newRewards);  // also grants them
    savePlayerEventInfo();
    transaction.commit();
}

// Gives the rewards to the player: stories at once, all others through the gift box.
void EventService::saveEventItemReward(const std::vector<EventItemRewardDTO>& rewards) {
    std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::EventItemReward);
    for (const EventItemRewardDTO& earned : rewards) {
        const EventItemRewardEntity& reward = earned.reward;
        if (reward.item_type == GoodsCode::story)
            game()->addPlayerEventStory(reward.param, reward.event_id);
        else
            game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::EventReward, reward, message, reward.event_id,
                                             reward.id);
    }
}

std::vector<EventItemRewardDTO> EventService::getUnshownEarnedEventItemRewardList(int eventId) {
    const PlayerEventEntity& progress = getProgress(eventId);
    auto rewards = getEventItemRewardList(eventId);
    std::erase_if(rewards, [&progress](const EventItemRewardDTO& reward) {
        const bool isShown = reward.reward.id <= progress.last_shown_earned_item_reward_id;
        const bool isEarned = reward.reward.id <= progress.earned_item_reward_id;
        return isShown || !isEarned;
    });
    return rewards;
}

void EventService::updateLastShowneEarnedEventItemRewardId(int eventId, int rewardId) {
    getProgress(eventId).last_shown_earned_item_reward_id = rewardId;
    game()->savePlayerData();
}

// ---- Gifts that the player takes from the gift box ----

void EventService::recieveItemFromGift(int eventId, int count) {
    if (!isRunning(eventId)) return;
    cachePlayerEventInfo(eventId);
    addItemCount(eventId, count, /*bonus=*/0, AddScoreType::Gift);
}

void EventService::recieveStoryFromGift(int storyId) {
    if (auto story = getEventStoryInfo(storyId)) game()->addPlayerEventStory(storyId, story->event_id);
}
