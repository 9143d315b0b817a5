#include "Service/Story/StoryInvokeService.h"
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Story/GoalSpecialStoryEntity.h"
#include "DataModel/Story/GoalStoryEntity.h"
#include "DataModel/Story/PlayerGoalSpecialStoryEntity.h"
#include "DataModel/Story/PlayerGoalStoryEntity.h"
#include "DataModel/Story/PlayerLimitedStoryEntity.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"
#include "Service/OpenRows.h"
#include "Utils/StringUtil.h"
#include "engine/base/Log.h"

using StoryType = StorySceneOrigin::StoryType;
using ParamType = StorySceneOrigin::ParamType;

void StoryInvokeService::setStorySceneOriginInfo(StoryType story, ParamType param, int value, SceneType originScene,
                                                 std::function<void()> callback) {
    setStorySceneOriginInfo(story, {{param, value}}, originScene, std::move(callback));
}

void StoryInvokeService::setStorySceneOriginInfo(StoryType story, const StorySceneOrigin::Params& params,
                                                 SceneType originScene, std::function<void()> callback) {
    _origin = {story, params, originScene, std::move(callback), {}};
}

int StoryInvokeService::getStoryId() const {
    constexpr int firstStory = 1;
    return _origin.param(ParamType::StoryId, firstStory);
}

static std::optional<PlayerGoalStoryEntity> findProgress(int destId) {
    const auto rows = rowsWhere<PlayerGoalStoryEntity>([destId](auto& row) { return row.destination_id == destId; });
    return rows.empty() ? std::nullopt : std::optional(rows.front());
}

static void addReachedTown(int destId) {
    const bool isFirstVisit = !findProgress(destId);
    if (!isFirstVisit) return;
    // No story is unlocked yet (reached_phase is 0). With a max_phase of 0, too, all would count as unlocked.
    constexpr int firstStory = 1;
    PlayerDAO<PlayerGoalStoryEntity>::getInstance()->addRecord({.destination_id = destId, .max_phase = firstStory});
}

// The trip ends in a town, which now tells a story: a special one for this party or, if all six characters are here,
// the next of its usual ones. The player can then read it again in the story list.
void StoryInvokeService::arriveAtGoal() {
    const int destId = player().dest_id;
    Transaction transaction;
    addReachedTown(destId);  // at the first visit, creates the record that getSugorokuGoalStoryId() needs
    // This tells the scene of stories what to play. The story's id follows below.
    setStorySceneOriginInfo(StoryType::Goal, ParamType::DestinationId, destId, SceneType::Sugoroku);
    const bool hasSpecialStory = loadGoalSPStory();  // if there is one: sets its id, and adds it to the story list
    const bool areAllSixHere = sugoroku()->canStartGoalStory();  // none of the characters rests at home
    if (!hasSpecialStory && areAllSixHere) {
        const int storyId = getSugorokuGoalStoryId();  // also adds it to the story list
        _origin.params[ParamType::StoryId] = storyId;
    }
    sugoroku()->resetDestId();  // ends the trip; the functions above need its destination
    transaction.commit();
    game()->storeTurn();  // since grantGoalRewards(), nothing was saved
}

// ---- The stories of a town: one for each visit, in the order of their numbers, which are called phases ----

// Tells the analytics, once, that the player knows the stories of all towns. When new towns are added, the master data
// raises the version, and this is told again for the new version.
static void reportAllStoriesComplete() {
    const int version = game()->getCommonParam().story_all_comp_event_version;
    const bool isReported = player().last_sent_story_all_comp_event_version >= version;
    if (isReported) return;
    const int townCount = static_cast<int>(allRows<DestinationEntity>().size());
    if (sugoroku()->getAllStoryReleasedDestCount() < townCount) return;
    player().last_sent_story_all_comp_event_version = version;
    game()->savePlayerData();
    CommonService::sendEvent("storyAllComp", std::to_string(version));
}

static GoalStoryEntity findStoryAfter(int phase, const std::vector<GoalStoryEntity>& stories) {
    for (const GoalStoryEntity& story : stories)
        if (story.phase > phase) return story;
    return stories.front();
}

// Each time, the town tells its next story, and after the last one begins again with the first. But stories that an
// update has added come before old ones. `stories`: not empty, sorted by `phase`, their number in the town.
static GoalStoryEntity findNextStory(const std::vector<GoalStoryEntity>& stories,
                                     const PlayerGoalStoryEntity& progress) {
    const int lastPhaseAtLastVisit = progress.max_phase;
    const bool hasNewStories = stories.back().phase > lastPhaseAtLastVisit;
    if (hasNewStories) return findStoryAfter(progress.reached_phase, stories);  // the first that was never told
    return findStoryAfter(progress.curr_phase, stories);                        // the one after the last visit's
}

// At each visit with all six characters, a town tells its next story. Despite its name, this function also notes that
// the story is told now, and unlocks it: from now on, the player can read it in the story list, too.
int StoryInvokeService::getSugorokuGoalStoryId() {
    const int destId = player().dest_id;
    const auto stories = rowsWhere<GoalStoryEntity>([destId](auto& story) { return story.destination_id == destId; });
    if (stories.empty()) {
        engine::logError("Destination %d has no story", destId);
        return 0;
    }

    // Only a broken save lacks this row: see addReachedTown().
    PlayerGoalStoryEntity progress = findProgress(destId).value_or(PlayerGoalStoryEntity());
    const GoalStoryEntity story = findNextStory(stories, progress);
    // A story's `phase` is its number in the town. The save has three of them for each town.
    progress.curr_phase = story.phase;                                       // told now; next time, the one after it
    progress.reached_phase = std::max(progress.reached_phase, story.phase);  // all up to it are open in the story list
    progress.max_phase = stories.back().phase;                               // to notice if an update adds more
    PlayerDAO<PlayerGoalStoryEntity>::getInstance()->updateData(progress);

    const bool isLastStory = story.phase == progress.max_phase;
    if (isLastStory) CommonService::sendEvent("storyComp", std::to_string(destId));  // to analytics
    reportAllStoriesComplete();
    return story.id;
}

// ---- Special stories ----

// From now on, the player can read the story again in the story list.
static void unlockSpecialStory(int storyId) {
    const auto unlocked = allRows<PlayerGoalSpecialStoryEntity>();
    const bool isUnlocked = std::ranges::count(unlocked, storyId, &PlayerGoalSpecialStoryEntity::story_id) > 0;
    if (isUnlocked) return;
    PlayerGoalSpecialStoryEntity row;
    row.story_id = storyId;
    PlayerDAO<PlayerGoalSpecialStoryEntity>::getInstance()->addRecord(row);
    CommonService::sendEvent("specialStory", std::to_string(storyId));
}

static std::optional<GoalSpecialStoryEntity> findSpecialStory() {
    std::vector<int> states;  // of each character: travels (1) or rests (0)
    for (const CharaDTO& chara : game()->_playerCharaList) states.push_back(chara.state);
    const std::string party = PWUtils::StringUtil::join_int(states, ",");
    const auto stories = rowsWhere<GoalSpecialStoryEntity>([&party](const GoalSpecialStoryEntity& story) {
        return story.chara_combination == party && story.destination_id == player().dest_id;
    });
    return stories.empty() ? std::nullopt : std::optional(stories.front());
}

// Called on the arrival in a town: a special story for this party replaces the town's usual one.
bool StoryInvokeService::loadGoalSPStory() {
    const std::optional<GoalSpecialStoryEntity> story = findSpecialStory();
    if (!story) return false;
    _origin.storyType = StoryType::GoalSpecial;
    _origin.params[ParamType::StoryId] = story->id;
    unlockSpecialStory(story->id);
    return true;
}

// ---- Limited stories ----

std::optional<LimitedStoryEntity> StoryInvokeService::getLimitedStoryInfo() const {
    for (const LimitedStoryEntity& story : openRows<LimitedStoryEntity>()) {
        const bool isRead = rowById<PlayerLimitedStoryEntity>(story.id).has_value();
        if (!isRead) return story;
    }
    return {};
}

// A limited story can be read only for a while, so it plays before the board opens.
bool StoryInvokeService::prepareTimeLimitedStory() {
    const std::optional<LimitedStoryEntity> story = getLimitedStoryInfo();
    if (!story) return false;
    // Marks the story as read only at its end, else a player who leaves before could not read it again.
    auto markAsRead = [id = story->id] { PlayerDAO<PlayerLimitedStoryEntity>::getInstance()->put({id}); };
    setStorySceneOriginInfo(StoryType::Limited, ParamType::StoryId, story->id, SceneType::Sugoroku, markAsRead);
    return true;
}
