#pragma once
#include "DataModel/Story/CommonStoryEntity.h"
#include "DataModel/Story/LimitedStoryEntity.h"
#include "SceneType.h"
#include "engine/base/Ref.h"
#include <functional>
#include <map>
#include <optional>
#include <vector>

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
    std::function<void()> callback;        // at the end of the story, before the scene changes; may be empty
    std::vector<CommonStoryEntity> lines;  // told in place of a stored story, which leaves no trace
};

// Starts stories. The caller sets which story to play and where to return, then moves to the story scene, which reads
// it from here. This also chooses a town's next story, and the special and limited stories.
class StoryInvokeService : public engine::Ref {
public:
    void setStorySceneOriginInfo(StorySceneOrigin::StoryType story, StorySceneOrigin::ParamType param, int value,
                                 SceneType originScene, std::function<void()> callback = {});
    void setStorySceneOriginInfo(StorySceneOrigin::StoryType story, const StorySceneOrigin::Params& params,
                                 SceneType originScene, std::function<void()> callback = {});
    void setLines(std::vector<CommonStoryEntity> lines) { _origin.lines = std::move(lines); }
    const StorySceneOrigin& getSceneOriginInfo() const { return _origin; }
    int getDestIdFromOmikuji() const { return _origin.param(StorySceneOrigin::ParamType::DestinationId); }

    int getStoryId() const;  // the story to play, or 0

    // Ends the trip: chooses the town's next story or a special one, clears the destination, and stores all that the
    // goal has brought at once. So the town counts as visited even if the game ends before the story is told.
    void arriveAtGoal();
    bool canStartGoalSPStory() const { return _origin.storyType == StorySceneOrigin::StoryType::GoalSpecial; }

    std::optional<LimitedStoryEntity> getLimitedStoryInfo() const;  // a current one that has yet to be told
    // Sets it as the next story, if there is one. It counts as told at its end, since no list tells it again.
    bool takeLimitedStory();

private:
    void loadGoalSPStory();  // if there is a special story for exactly this party, it replaces the town's own
    // The town's next story, which counts as reached from then on.
    int getSugorokuGoalStoryId();

    StorySceneOrigin _origin;
};
