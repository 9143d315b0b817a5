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

void StoryInvokeService::arriveAtGoal() {
    setStorySceneOriginInfo(StoryType::Goal, ParamType::DestinationId, player().dest_id, SceneType::Sugoroku);
    Transaction together;
    loadGoalSPStory();
    if (!canStartGoalSPStory() && sugoroku()->canStartGoalStory())
        _origin.params[ParamType::StoryId] = getSugorokuGoalStoryId();
    sugoroku()->resetDestId();
    together.commit();
    game()->setIsPreventingSave(false);
    game()->savePlayerData();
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

    auto visits = rowsWhere<PlayerGoalStoryEntity>([town](auto& row) { return row.destination_id == town; });
    if (visits.empty()) {
        PlayerGoalStoryEntity visit;
        visit.destination_id = town;
        visit.curr_phase = visit.reached_phase = stories.front().phase;
        visit.max_phase = last;
        PlayerDAO<PlayerGoalStoryEntity>::getInstance()->addRecord(visit);
        return stories.front().id;
    }
    PlayerGoalStoryEntity& visit = visits.front();
    const bool hasNewStories = visit.max_phase < last;
    const GoalStoryEntity story = next(hasNewStories ? visit.reached_phase : visit.curr_phase);
    visit.curr_phase = story.phase;
    visit.reached_phase = std::max(visit.reached_phase, story.phase);
    visit.max_phase = last;
    PlayerDAO<PlayerGoalStoryEntity>::getInstance()->updateData(visit);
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
