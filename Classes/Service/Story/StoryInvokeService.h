#pragma once
#include "DataModel/Story/CommonStoryEntity.h"
#include "DataModel/Story/LimitedStoryEntity.h"
#include "SceneType.h"
#include "engine/base/Ref.h"
#include <functional>
#include <map>
#include <optional>
#include <vector>

// What the next story scene plays, and which scene follows.
struct StorySceneOrigin {
    enum class StoryType { Goal = 0, GoalSpecial, Chara, Prologue, Omikuji, Event, Casino, Collaboration, Limited };
    enum class ParamType { DestinationId = 0, StoryId, EventId, CollaboId };
    using Params = std::map<ParamType, int>;

    int param(ParamType type, int otherwise = 0) const {
        auto found = params.find(type);
        return found == params.end() ? otherwise : found->second;
    }

    StoryType storyType = StoryType::Goal;
    Params params;
    SceneType originScene = SceneType::None;
    std::function<void()> callback;        // at the end of the story, before the scene changes
    std::vector<CommonStoryEntity> lines;  // unless empty, these are played instead of the story's own lines
};

// Chooses the story after the arrival in a town. To play a story, call setStorySceneOriginInfo(), and then move to the
// story scene.
class StoryInvokeService : public engine::Ref {
public:
    void setStorySceneOriginInfo(StorySceneOrigin::StoryType story, StorySceneOrigin::ParamType param, int value,
                                 SceneType originScene, std::function<void()> callback = {});
    void setStorySceneOriginInfo(StorySceneOrigin::StoryType story, const StorySceneOrigin::Params& params,
                                 SceneType originScene, std::function<void()> callback = {});
    // For the debug menu.
    void setLines(std::vector<CommonStoryEntity> lines) { _origin.lines = std::move(lines); }
    const StorySceneOrigin& getSceneOriginInfo() const { return _origin; }
    // The town where the player draws a fortune slip.
    int getDestIdFromOmikuji() const { return _origin.param(StorySceneOrigin::ParamType::DestinationId); }

    int getStoryId() const;

    // Call this when the player has seen the rewards of the trip. Ends the trip, so that the town counts as visited
    // even if the game is killed before the story.
    void arriveAtGoal();  // also chooses the story that the town tells
    // Whether arriveAtGoal() has found a special story.
    bool canStartGoalSPStory() const { return _origin.storyType == StorySceneOrigin::StoryType::GoalSpecial; }

    std::optional<LimitedStoryEntity> getLimitedStoryInfo() const;  // only an unread one
    bool prepareTimeLimitedStory();                                 // for the next story scene; false: there is none

private:
    bool loadGoalSPStory();  // false: there is none for this party
    int getSugorokuGoalStoryId();

    StorySceneOrigin _origin;
};
