#include "Service/Story/StoryListService.h"
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Board/TripRewardEntity.h"
#include "DataModel/Casino/CasinoExchangeItemEntity.h"
#include "DataModel/Casino/CasinoParamEntity.h"
#include "DataModel/Casino/PlayerCasinoStoryEntity.h"
#include "DataModel/Event/EventStoryEntity.h"
#include "DataModel/Event/PlayerEventStoryEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/CharaStoryEntity.h"
#include "DataModel/Story/GoalSpecialStoryEntity.h"
#include "DataModel/Story/GoalStoryEntity.h"
#include "DataModel/Story/PlayerGoalSpecialStoryEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"

using StoryType = StorySceneOrigin::StoryType;
using LockState = GoalStoryInfo::LockState;

// The story ids in one of the player's tables.
template <class Row> static std::set<int> seenStories() {
    std::set<int> stories;
    for (const Row& row : allRows<Row>()) stories.insert(row.story_id);
    return stories;
}

static void add(GoalStoryPopupInfo& group, const GoalStoryInfo& story) {
    group.stories.push_back(story);
    ++group.totalCount;
    if (story.lockState == LockState::Open) ++group.readCount;
}
static LockState lockUnless(bool isOpen) { return isOpen ? LockState::Open : LockState::Locked; }

GoalStoryPopupInfo StoryListService::getSpecialStoryInfoList() const {
    const auto seen = seenStories<PlayerGoalSpecialStoryEntity>();
    GoalStoryPopupInfo group;
    group.title = "スーパーウルトラレア";
    for (int episode = 0; const auto& story : allRows<GoalSpecialStoryEntity>())
        add(group, {StoryType::GoalSpecial, story.id, episode++, story.title, "", lockUnless(seen.contains(story.id))});
    return group;
}

std::vector<GoalStoryPopupInfo> StoryListService::getNormalStoryInfoList() const {
    std::map<int, int> reached;
    for (const auto& row : allRows<PlayerGoalStoryEntity>()) reached[row.destination_id] = row.reached_phase;
    const auto& stories = allRows<GoalStoryEntity>();
    std::vector<GoalStoryPopupInfo> groups;
    for (const auto& town : allRows<DestinationEntity>()) {
        GoalStoryPopupInfo& group = groups.emplace_back();
        group.title = town.name;
        for (int episode = 1; const auto& story : stories)
            if (story.destination_id == town.id)
                add(group, {StoryType::Goal, story.id, episode++, story.title, "",
                            lockUnless(story.phase <= reached[town.id])});
    }
    return groups;
}

std::vector<GoalStoryPopupInfo> StoryListService::getCharaStoryInfoList() const {
    const auto rewards = rowsWhere<TripRewardEntity>(
        [](const TripRewardEntity& reward) { return reward.type == TripRewardEntity::Story; });
    constexpr int usualClothes = 1;
    const auto clothes = rowsWhere<ClothesEntity>([](const ClothesEntity& row) { return row.type == usualClothes; });
    std::vector<GoalStoryPopupInfo> groups;
    for (const auto& chara : allRows<CharaEntity>()) {
        const std::size_t place = groups.size();
        GoalStoryPopupInfo& group = groups.emplace_back();
        group.clothesId = place < clothes.size() ? clothes[place].id : chara.default_clothes_id;
        group.title = chara.name;
        for (int episode = 1; const auto& reward : rewards) {
            if (reward.chara_id != chara.id) continue;
            const bool isReached = game()->getPlayerCharaInfo(chara.id).trip_level >= reward.level;
            add(group, {StoryType::Chara, reward.reward_value, episode++,
                        rowOrBlank<CharaStoryEntity>(reward.reward_value).title,
                        PWUtils::StringUtil::fill("Lv.%dでアンロック", {std::to_string(reward.level)}),
                        isReached ? LockState::Open : LockState::LockedByLevel});
        }
    }
    return groups;
}

// ---- Events that the player took part in ----

// An event is listed once the player has seen a story of it, perhaps only when another event told it again.
static std::vector<EventBaseEntity> eventsOf(const std::set<int>& seen) {
    std::set<int> ids;
    for (const auto& story : allRows<EventStoryEntity>())
        if (seen.contains(story.story_id)) ids.insert(story.event_id);
    auto events =
        rowsWhere<EventBaseEntity>([&ids](auto& event) { return !event.is_invalid && ids.contains(event.id); });
    auto start = [](const EventBaseEntity& event) {
        std::tm time{};
        PWUtils::MasterUtil::parseTime(time, event.unlock_s_date, event.unlock_s_time);
        return PWUtils::TimeUtil::timeUTC(time);
    };
    std::stable_sort(events.begin(), events.end(), [&start](auto& a, auto& b) { return start(a) > start(b); });
    return events;
}

std::vector<GoalStoryPopupInfo> StoryListService::getEventStoryInfoList() const {
    std::set<int> seen;
    for (const auto& row : allRows<PlayerEventStoryEntity>())
        if (!rowOrBlank<EventBaseEntity>(row.event_id).is_invalid) seen.insert(row.story_id);
    std::vector<GoalStoryPopupInfo> groups;
    for (const auto& event : eventsOf(seen)) {
        GoalStoryPopupInfo& group = groups.emplace_back();
        group.title = event.story_list_title;
        group.eventId = event.id;
        int episode = event.first_event_story_id == 0 ? 1 : 2;  // a dungeon does not begin with a story
        for (const auto& story : game()->getEventSvc()->getEventStoryInfoList(event.id)) {
            const bool isFirst = story.story_id == event.first_event_story_id;
            add(group, {StoryType::Event, story.story_id, isFirst ? 1 : episode++, story.title, "",
                        lockUnless(isFirst || seen.contains(story.story_id))});
        }
    }
    return groups;
}

GoalStoryPopupInfo StoryListService::getCasinoStoryInfoList() const {
    constexpr int welcome = 1;
    const auto casino = rowOrBlank<CasinoParamEntity>(1);
    const auto seen = seenStories<PlayerCasinoStoryEntity>();
    GoalStoryPopupInfo group;
    group.title = casino.story_list_title;
    add(group, {StoryType::Casino, welcome, 0, casino.start_story_title, "", lockUnless(!seen.empty())});
    auto items = rowsWhere<CasinoExchangeItemEntity>([](auto& item) { return item.item_type == GoodsCode::story; });
    std::stable_sort(items.begin(), items.end(), [](auto& a, auto& b) { return a.display_order < b.display_order; });
    for (const auto& item : items)
        add(group, {StoryType::Casino, item.param, item.param - 1, item.story_title, "",
                    lockUnless(seen.contains(item.param))});
    return group;
}
