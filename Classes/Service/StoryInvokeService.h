#pragma once
#include "DataModel/LimitedStoryEntity.h"
#include "SceneStackInfo.h"
#include "engine/base/Ref.h"

// Which story the next story scene plays, and where it returns to.
struct StorySceneOrigin {
    enum class StoryType { Casino = 6, Limited = 8 };
    enum class ParamType { StoryId = 1 };
};

// Starts stories at their time.
class StoryInvokeService : public engine::Ref {
public:
    bool getLimitedStoryInfo(LimitedStoryEntity&, bool) { return false; }
    void setStorySceneOriginInfo(StorySceneOrigin::StoryType, StorySceneOrigin::ParamType, int, SceneType) {}
};
