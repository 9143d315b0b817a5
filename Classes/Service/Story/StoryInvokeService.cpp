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

static std::optional<PlayerGoalStoryEntity> findVisits(int town) {
    const auto visits = rowsWhere<PlayerGoalStoryEntity>([town](auto& row) { return row.destination_id == town; });
    return visits.empty() ? std::nullopt : std::optional(visits.front());
}

void StoryInvokeService::arriveAtGoal() {
    setStorySceneOriginInfo(StoryType::Goal, ParamType::DestinationId, player().dest_id, SceneType::Sugoroku);
    Transaction together;
    if (!findVisits(player().dest_id))  // it has told none of its stories yet
        PlayerDAO<PlayerGoalStoryEntity>::getInstance()->addRecord(
            {.destination_id = player().dest_id, .max_phase = 1});
    loadGoalSPStory();
    if (!canStartGoalSPStory() && sugoroku()->canStartGoalStory())
        _origin.params[ParamType::StoryId] = getSugorokuGoalStoryId();
    sugoroku()->resetDestId();
    together.commit();
    game()->storeTurn();
}

// ---- The stories of a town: one for each arrival, in the order of their phases, and then from the first again ----

static void reportAllStoriesComplete() {
    int &sent = player().last_sent_story_all_comp_event_version,
        current = game()->getCommonParam().story_all_comp_event_version;
    const int towns = static_cast<int>(allRows<DestinationEntity>().size());
    if (sent >= current || sugoroku()->getAllStoryReleasedDestCount() < towns) return;
    sent = current;
    game()->savePlayerData();
    CommonService::sendEvent("storyAllComp", std::to_string(current));
}

int StoryInvokeService::getSugorokuGoalStoryId() {
    const int town = player().dest_id;
    const auto stories = rowsWhere<GoalStoryEntity>([town](auto& story) { return story.destination_id == town; });
    if (stories.empty()) {
        engine::logError("Destination %d has no story", town);
        return 0;
    }
    const int last = stories.back().phase;
    auto next = [&stories](int phase) {
        auto story = std::find_if(stories.begin(), stories.end(), [phase](auto& story) { return story.phase > phase; });
        return story == stories.end() ? stories.front() : *story;
    };

    auto visits = findVisits(town).value_or(PlayerGoalStoryEntity());
    const bool hasNewStories = visits.max_phase < last;
    const GoalStoryEntity story = next(hasNewStories ? visits.reached_phase : visits.curr_phase);
    visits.curr_phase = story.phase;
    visits.reached_phase = std::max(visits.reached_phase, story.phase);
    visits.max_phase = last;
    PlayerDAO<PlayerGoalStoryEntity>::getInstance()->updateData(visits);
    if (story.phase == last) CommonService::sendEvent("storyComp", std::to_string(town));
    reportAllStoriesComplete();
    return story.id;
}

// ---- Special stories ----

void StoryInvokeService::loadGoalSPStory() {
    std::vector<int> states;  // who travels and who rests
    for (const CharaDTO& chara : game()->_playerCharaList) states.push_back(chara.state);
    const std::string party = PWUtils::StringUtil::join_int(states, ",");
    const auto stories = rowsWhere<GoalSpecialStoryEntity>(
        [&party](auto& story) { return story.chara_combination == party && story.destination_id == player().dest_id; });
    if (stories.empty()) return;
    const int story = stories.front().id;
    _origin.storyType = StoryType::GoalSpecial;
    _origin.params[ParamType::StoryId] = story;

    if (std::ranges::count(allRows<PlayerGoalSpecialStoryEntity>(), story, &PlayerGoalSpecialStoryEntity::story_id) > 0)
        return;
    PlayerGoalSpecialStoryEntity row;
    row.story_id = story;
    PlayerDAO<PlayerGoalSpecialStoryEntity>::getInstance()->addRecord(row);
    CommonService::sendEvent("specialStory", std::to_string(story));
}

std::optional<LimitedStoryEntity> StoryInvokeService::getLimitedStoryInfo() const {
    for (const LimitedStoryEntity& open : openRows<LimitedStoryEntity>())
        if (!rowById<PlayerLimitedStoryEntity>(open.id)) return open;
    return {};
}

bool StoryInvokeService::takeLimitedStory() {
    const auto story = getLimitedStoryInfo();
    if (!story) return false;
    auto told = [id = story->id] { PlayerDAO<PlayerLimitedStoryEntity>::getInstance()->put({id}); };
    setStorySceneOriginInfo(StoryType::Limited, ParamType::StoryId, story->id, SceneType::Sugoroku, told);
    return true;
}
