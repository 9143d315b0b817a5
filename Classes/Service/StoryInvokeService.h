#pragma once
#include "DataModel/LimitedStoryEntity.h"
#include "SceneStackInfo.h"
#include "engine/base/Ref.h"
#include <map>

// Which story the next story scene plays, and where it returns to.
struct StorySceneOrigin {
    enum class StoryType { Event = 5, Casino, Collaboration, Limited };
    enum class ParamType { StoryId = 1, EventId, CollaboId };
};

// Starts stories at their time.
class StoryInvokeService : public engine::Ref {
public:
    bool getLimitedStoryInfo(LimitedStoryEntity&, bool) { return false; }
    void setStorySceneOriginInfo(StorySceneOrigin::StoryType, StorySceneOrigin::ParamType, int, SceneType) {}
    void setStorySceneOriginInfo(StorySceneOrigin::StoryType, const std::map<StorySceneOrigin::ParamType, int>&,
                                 SceneType) {}
};
