// EventService: earning event items, and the rewards for them.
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

// Absorbs the rounding errors of decimal factors: three times 10 % of 10 must be 3, not slightly more.
static constexpr double tolerance = 1e-9;

// ---- Earning ----

int EventService::getBaseEarnings(int eventId, int steps) const {
    return steps * getEventInfo(eventId).item_count_factor * debug().eventItemFactor;
}

double EventService::getAddItemCountFactor() const {
    auto factors = openRows<EventFurnitureEntity>();
    if (factors.empty()) return 0;
    double sum = 0;
    for (const MakeOverItemDTO& item : rooms()->getInUseAllMakeOverItemInfoList()) {
        auto factor = std::find_if(factors.begin(), factors.end(), [&item](auto& factor) {
            return factor.type == static_cast<int>(item.type) &&
                   factor.item_id == item.getCommonMakeOverItemEntity().id;
        });
        if (factor != factors.end()) sum += factor->factor * rooms()->getInUseCount(item);
    }
    return sum;
}

int EventService::getBonusEarnings(int base) const {
    return static_cast<int>(std::ceil(base * getAddItemCountFactor() - tolerance));
}

std::string EventService::getAddItemCountFactorString() const {
    long percent = std::lround(getAddItemCountFactor() * 100);
    return percent == 0 ? "" : std::to_string(percent);
}

std::optional<EventFurnitureEntity> EventService::getEventFactorInfo(MakeOverItemType type, int itemId) const {
    const auto factors = openRowsWhere<EventFurnitureEntity>(
        [=](auto& factor) { return factor.type == static_cast<int>(type) && factor.item_id == itemId; });
    return factors.empty() ? std::nullopt : std::optional(factors.front());
}

std::string EventService::getEventFactorComment(MakeOverItemType type, int itemId, const std::string& comment) const {
    auto words = getWords();
    auto factor = getEventFactorInfo(type, itemId);
    // An empty prefix is found in every comment.
    bool isToldAlready = comment.find(words.event_factor_text_prefix) != std::string::npos;
    if (!factor || isToldAlready) return comment;
    using PWUtils::StringUtil::replaceWord;
    std::string text = replaceWord(words.event_factor_text, "{item}", getEventInfo(factor->event_id).eve_item_name);
    return comment + replaceWord(text, "{percent}", std::to_string(factor->percent()));
}

bool EventService::addItemCount(int eventId, int base, int bonus, AddScoreType) {
    if (!isLatestEventMapOpen() && !getIsEventMapMode()) return false;  // a turn may last longer than its event
    PlayerEventEntity& progress = getProgress(eventId);
    if (!progress.prev_item_count) progress.prev_item_count = progress.item_count;
    changeBalance(progress.item_count, std::int64_t{base} + bonus);
    // If the event was extended after its final rank was rewarded, a new score earns another reward.
    if (base + bonus != 0 && isEventMapOpen(eventId)) progress.is_doll_ticket_received = false;
    Transaction together;  // the event may end before its board is entered again, which only shows what they have won
    earnEventItemRewardIfNeeded(eventId);
    game()->savePlayerData();
    if (base + bonus != 0) ranking.sendRankingScore(eventId);
    together.commit();
    return true;
}

int EventService::getRoundReward(int eventId) {
    EventBaseEntity event = getEventInfo(eventId);
    return std::min(event.round_count_limit, getProgress(eventId).round_count) * event.round_reward_factor;
}

// ---- Rewards ----

std::vector<EventItemRewardDTO> EventService::getEventItemRewardList(int eventId) const {
    std::vector<EventItemRewardDTO> rewards;
    std::string itemName = getEventInfo(eventId).eve_item_name;
    for (const EventItemRewardEntity& row : allRows<EventItemRewardEntity>())
        if (row.event_id == eventId && !row.need_loop)
            rewards.push_back({ZutaUtils::DataUtil::getBonusItem(row), row, itemName});
    return rewards;
}

// Rewards are earned in the order of their ids; a gap in the ids blocks those after it.
void EventService::earnEventItemRewardIfNeeded(int eventId) {
    auto rewards = getEventItemRewardList(eventId);
    if (rewards.empty()) return;
    PlayerEventEntity& progress = getProgress(eventId);
    int& earned = progress.earned_item_reward_id;
    earned = std::max(earned, rewards.front().reward.id - 1);

    std::vector<EventItemRewardDTO> reached;
    for (const EventItemRewardDTO& reward : rewards) {
        if (reward.reward.id != earned + 1 || reward.reward.reward_score > progress.item_count) continue;
        reached.push_back(reward);
        earned = reward.reward.id;
        CommonService::sendEvent("eventGetItem-" + std::to_string(eventId), std::to_string(earned));
    }
    if (reached.empty()) return;
    Transaction together;  // so that a reward cannot be granted twice
    saveEventItemReward(reached);
    savePlayerEventInfo();
    together.commit();
}

// Stories are unlocked at once; all other rewards go to the gift box.
void EventService::saveEventItemReward(const std::vector<EventItemRewardDTO>& rewards) {
    std::string message = GiftBoxService::getPhrase(GiftBoxService::Phrase::EventItemReward);
    for (const EventItemRewardDTO& reward : rewards)
        if (reward.reward.item_type == GoodsCode::story)
            game()->addPlayerEventStory(reward.reward.param, reward.reward.event_id);
        else
            game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::EventReward, reward.reward, message,
                                             reward.reward.event_id, reward.reward.id);
}

std::vector<EventItemRewardDTO> EventService::getUnshownEarnedEventItemRewardList(int eventId) {
    const PlayerEventEntity& progress = getProgress(eventId);
    auto rewards = getEventItemRewardList(eventId);
    std::erase_if(rewards, [&progress](auto& reward) {
        return reward.reward.id <= progress.last_shown_earned_item_reward_id ||
               reward.reward.id > progress.earned_item_reward_id;
    });
    return rewards;
}

void EventService::updateLastShowneEarnedEventItemRewardId(int eventId, int rewardId) {
    getProgress(eventId).last_shown_earned_item_reward_id = rewardId;
    game()->savePlayerData();
}

// ---- Out of the gift box ----

void EventService::recieveItemFromGift(int eventId, int count) {
    if (!isRunning(eventId)) return;
    cachePlayerEventInfo(eventId);
    addItemCount(eventId, count, 0, AddScoreType::Gift);
}

void EventService::recieveStoryFromGift(int storyId) {
    if (auto story = getEventStoryInfo(storyId)) game()->addPlayerEventStory(storyId, story->event_id);
}
