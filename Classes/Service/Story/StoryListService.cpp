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

template <class Row> static std::set<int> getUnlockedStoryIds() {
    std::set<int> ids;
    for (const Row& row : allRows<Row>()) ids.insert(row.story_id);
    return ids;
}

static LockState openIf(bool isUnlocked) { return isUnlocked ? LockState::Open : LockState::Locked; }

static void addStory(GoalStoryPopupInfo& group, const GoalStoryInfo& story) {
    group.stories.push_back(story);
    ++group.totalCount;
    if (story.lockState == LockState::Open) ++group.readCount;
}

// The player only gets to hear a special story if certain characters arrive in a certain town: hence the group's title.
GoalStoryPopupInfo StoryListService::getSpecialStoryInfoList() const {
    const std::set<int> unlockedIds = getUnlockedStoryIds<PlayerGoalSpecialStoryEntity>();
    GoalStoryPopupInfo group;
    group.title = "スーパーウルトラレア";  // "super ultra rare"
    int episode = 0;                       // counted from 0, unlike the towns' stories
    for (const GoalSpecialStoryEntity& story : allRows<GoalSpecialStoryEntity>()) {
        addStory(group, {.type = StoryType::GoalSpecial,
                         .storyId = story.id,
                         .episode = episode,
                         .title = story.title,
                         .lockState = openIf(unlockedIds.contains(story.id))});
        ++episode;
    }
    return group;
}

// The stories of the towns. Each visit with all six characters unlocks the town's next one.
std::vector<GoalStoryPopupInfo> StoryListService::getNormalStoryInfoList() const {
    std::map<int, int> reachedPhases;  // how many stories of each town are unlocked
    for (const auto& progress : allRows<PlayerGoalStoryEntity>())
        reachedPhases[progress.destination_id] = progress.reached_phase;

    std::vector<GoalStoryPopupInfo> groups;
    for (const DestinationEntity& town : allRows<DestinationEntity>()) {
        GoalStoryPopupInfo& group = groups.emplace_back();
        group.title = town.name;
        int episode = 1;
        for (const GoalStoryEntity& story : allRows<GoalStoryEntity>()) {
            if (story.destination_id != town.id) continue;
            addStory(group, {.type = StoryType::Goal,
                             .storyId = story.id,
                             .episode = episode,
                             .title = story.title,
                             .lockState = openIf(story.phase <= reachedPhases[town.id])});
            ++episode;
        }
    }
    return groups;
}

// The story opens once the character has travelled enough.
static GoalStoryInfo makeCharaStory(const TripRewardEntity& reward, int episode) {
    const int storyId = reward.reward_value;
    const bool isLevelReached = game()->getPlayerCharaInfo(reward.chara_id).trip_level >= reward.level;
    return {.type = StoryType::Chara,
            .storyId = storyId,
            .episode = episode,
            .title = rowOrBlank<CharaStoryEntity>(storyId).title,
            .lockState = isLevelReached ? LockState::Open : LockState::LockedByLevel,
            .unlockText = PWUtils::StringUtil::fill("Lv.%dでアンロック", {std::to_string(reward.level)})};
}

static int findUsualClothes(const CharaEntity& chara) {
    constexpr int usual = 1;
    for (const ClothesEntity& clothes : allRows<ClothesEntity>())
        if (clothes.chara_id == chara.id && clothes.type == usual) return clothes.id;
    return chara.default_clothes_id;
}

// Characters earn these stories by travelling, as rewards for their levels.
std::vector<GoalStoryPopupInfo> StoryListService::getCharaStoryInfoList() const {
    const auto rewards = rowsWhere<TripRewardEntity>(
        [](const TripRewardEntity& reward) { return reward.type == TripRewardEntity::Story; });
    std::vector<GoalStoryPopupInfo> groups;
    for (const CharaEntity& chara : allRows<CharaEntity>()) {
        GoalStoryPopupInfo& group = groups.emplace_back();
        group.clothesId = findUsualClothes(chara);
        group.title = chara.name;
        int episode = 1;
        for (const TripRewardEntity& reward : rewards) {
            if (reward.chara_id != chara.id) continue;
            addStory(group, makeCharaStory(reward, episode));
            ++episode;
        }
    }
    return groups;
}

// ---- Events that the player took part in ----

static std::int64_t getStart(const EventBaseEntity& event) {
    std::tm time{};
    PWUtils::MasterUtil::parseTime(time, event.unlock_s_date, event.unlock_s_time);
    return PWUtils::TimeUtil::timeUTC(time);
}

// The events to which any of these stories belongs, the latest first. If two events share a story, both are returned.
static std::vector<EventBaseEntity> findEvents(const std::set<int>& storyIds) {
    std::set<int> eventIds;
    for (const EventStoryEntity& story : allRows<EventStoryEntity>())
        if (storyIds.contains(story.story_id)) eventIds.insert(story.event_id);
    auto events = rowsWhere<EventBaseEntity>(
        [&eventIds](const EventBaseEntity& event) { return !event.is_invalid && eventIds.contains(event.id); });
    std::ranges::stable_sort(events, std::greater(), getStart);
    return events;
}

// The opening story is always episode 1, and never locked.
static void addStoriesOfEvent(GoalStoryPopupInfo& group, const EventBaseEntity& event,
                              const std::set<int>& unlockedIds) {
    const bool hasOpeningStory = event.first_event_story_id != 0;
    int nextEpisode = hasOpeningStory ? 2 : 1;
    for (const EventStoryEntity& story : game()->getEventSvc()->getEventStoryInfoList(event.id)) {
        const bool isOpeningStory = story.story_id == event.first_event_story_id;
        addStory(group, {.type = StoryType::Event,
                         .storyId = story.story_id,
                         .episode = isOpeningStory ? 1 : nextEpisode,
                         .title = story.title,
                         .lockState = openIf(isOpeningStory || unlockedIds.contains(story.story_id))});
        if (!isOpeningStory) ++nextEpisode;
    }
}

// A group for each event of which the player has unlocked a story.
std::vector<GoalStoryPopupInfo> StoryListService::getEventStoryInfoList() const {
    std::set<int> unlockedIds;
    for (const PlayerEventStoryEntity& story : allRows<PlayerEventStoryEntity>()) {
        const bool isEventInvalid = rowOrBlank<EventBaseEntity>(story.event_id).is_invalid;
        if (!isEventInvalid) unlockedIds.insert(story.story_id);
    }
    std::vector<GoalStoryPopupInfo> groups;
    for (const EventBaseEntity& event : findEvents(unlockedIds)) {
        GoalStoryPopupInfo& group = groups.emplace_back();
        group.title = event.story_list_title;
        group.eventId = event.id;
        addStoriesOfEvent(group, event, unlockedIds);
    }
    return groups;
}

// The welcome of the first visit, and the stories that the casino's exchange sells.
GoalStoryPopupInfo StoryListService::getCasinoStoryInfoList() const {
    constexpr int welcomeStory = 1;
    const CasinoParamEntity casino = rowOrBlank<CasinoParamEntity>(1);
    const std::set<int> unlockedIds = getUnlockedStoryIds<PlayerCasinoStoryEntity>();
    GoalStoryPopupInfo group;
    group.title = casino.story_list_title;
    addStory(group, {.type = StoryType::Casino,
                     .storyId = welcomeStory,
                     .episode = 0,
                     .title = casino.start_story_title,
                     // The first visit to the casino unlocks this story. The player can only buy others after that.
                     .lockState = openIf(!unlockedIds.empty())});
    auto items = rowsWhere<CasinoExchangeItemEntity>([](auto& item) { return item.item_type == GoodsCode::story; });
    std::ranges::stable_sort(items, {}, &CasinoExchangeItemEntity::display_order);
    for (const CasinoExchangeItemEntity& item : items) {
        const int storyId = item.param;
        addStory(group, {.type = StoryType::Casino,
                         .storyId = storyId,
                         .episode = storyId - 1,  // story 1 is the welcome
                         .title = item.story_title,
                         .lockState = openIf(unlockedIds.contains(storyId))});
    }
    return group;
}
