#pragma once
#include "Service/Story/StoryInvokeService.h"
#include <string>
#include <vector>

// A story in the list, and whether it can be read.
struct GoalStoryInfo {
    enum class LockState { Open = 0, Locked, LockedByLevel };

    StorySceneOrigin::StoryType type = StorySceneOrigin::StoryType::Goal;
    int storyId = 0;
    int episode = 0;
    std::string title;
    std::string unlockText;  // for a story that a trip level unlocks
    LockState lockState = LockState::Locked;
};

// Stories that belong together: those of a town, of an event or of a character.
struct GoalStoryPopupInfo {
    std::string title;
    int eventId = 0;
    int clothesId = 0;  // the clothes in which the list shows the character
    int readCount = 0, totalCount = 0;
    std::vector<GoalStoryInfo> stories;
};

// The stories that the player may read again, and those still ahead.
class StoryListService : public engine::Ref {
public:
    GoalStoryPopupInfo getSpecialStoryInfoList() const;
    std::vector<GoalStoryPopupInfo> getNormalStoryInfoList() const;  // by town
    std::vector<GoalStoryPopupInfo> getCharaStoryInfoList() const;   // by character
    std::vector<GoalStoryPopupInfo> getEventStoryInfoList() const;   // by event, the latest first
    GoalStoryPopupInfo getCasinoStoryInfoList() const;
};
