#pragma once
#include "DataModel/Story/CommonStoryEntity.h"
#include "DataModel/Story/LimitedStoryEntity.h"
#include "SceneType.h"
#include "engine/base/Ref.h"
#include <functional>
#include <map>
#include <optional>
#include <vector>

// Which story the next story scene plays, and to which scene the game returns after the story.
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
    std::function<void()> callback;        // called at the end of the story, before the scene changes; may be empty
    std::vector<CommonStoryEntity> lines;  // unless empty, played instead of the story's
};

// Tells the story scene which story to play, and which scene follows. To play a story, call setStorySceneOriginInfo(),
// and then move to the story scene. Also chooses the story that follows the arrival in a town.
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

    // Call this when the player has seen the rewards of the trip. Stores them together with the trip's end. So the town
    // counts as visited even if the game is killed before the story is told.
    void arriveAtGoal();  // also chooses the story that the town tells
    // Whether arriveAtGoal() has found a special story.
    bool canStartGoalSPStory() const { return _origin.storyType == StorySceneOrigin::StoryType::GoalSpecial; }

    // An unread story that can be read now, but only for a limited time; nullopt: there is none.
    std::optional<LimitedStoryEntity> getLimitedStoryInfo() const;
    bool prepareTimeLimitedStory();  // makes the next story scene play such a story; false: there is none

private:
    bool loadGoalSPStory();        // the one for this party; false: there is none
    int getSugorokuGoalStoryId();  // unlocks the town's next story, and returns its id

    StorySceneOrigin _origin;
};
