#pragma once
#include "DataModel/Story/LimitedStoryEntity.h"
#include "SceneStackInfo.h"
#include "engine/base/Ref.h"
#include <functional>
#include <map>

// Which story the next story scene plays, and where it returns to.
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
    std::function<void()> callback;  // at the end of the story, before the scene changes; may be empty
};

// Starts stories. Who wants one told says which and why, and goes to the story scene, which asks here. It also knows
// which story of a town comes next, and those that play only with the right party or at the right time.
class StoryInvokeService : public engine::Ref {
public:
    void setStorySceneOriginInfo(StorySceneOrigin::StoryType story, StorySceneOrigin::ParamType param, int value,
                                 SceneType originScene, std::function<void()> callback = {});
    void setStorySceneOriginInfo(StorySceneOrigin::StoryType story, const StorySceneOrigin::Params& params,
                                 SceneType originScene, std::function<void()> callback = {});
    const StorySceneOrigin& getSceneOriginInfo() const { return _origin; }
    int getDestIdFromOmikuji() const { return _origin.param(StorySceneOrigin::ParamType::DestinationId); }

    // The story to play, 0 for none. At a goal of the board this counts as the arrival: the town's next story is taken,
    // and the party needs a new destination. So ask once for each story.
    int getStoryId();

    // At a goal: when this very party has a special story there, it replaces the town's own.
    void loadGoalSPStory();
    bool canStartGoalSPStory() const { return _origin.storyType == StorySceneOrigin::StoryType::GoalSpecial; }

    // A story of these days that the player has not seen. With `record` it counts as seen from now on.
    bool getLimitedStoryInfo(LimitedStoryEntity& story, bool record);

private:
    int getSugorokuGoalStoryId();

    StorySceneOrigin _origin;
    int _specialStoryId = 0;
};
