#pragma once
#include "Service/Story/StoryInvokeService.h"
#include <string>
#include <vector>

struct GoalStoryInfo {
    enum class LockState { Open = 0, Locked, LockedByLevel };

    StorySceneOrigin::StoryType type = StorySceneOrigin::StoryType::Goal;
    int storyId = 0;
    int episode = 0;
    std::string title;
    LockState lockState = LockState::Locked;
    std::string unlockText = {};  // for LockedByLevel: which trip level unlocks the story
};

// The stories of a town, of an event or of a character.
struct GoalStoryPopupInfo {
    std::string title;
    int eventId = 0;
    int clothesId = 0;                  // that the character wears in the list's picture
    int readCount = 0, totalCount = 0;  // readCount: the unlocked ones
    std::vector<GoalStoryInfo> stories;
};

// The stories that the player can read again, and those that are still locked.
class StoryListService : public engine::Ref {
public:
    GoalStoryPopupInfo getSpecialStoryInfoList() const;
    std::vector<GoalStoryPopupInfo> getNormalStoryInfoList() const;
    std::vector<GoalStoryPopupInfo> getCharaStoryInfoList() const;
    std::vector<GoalStoryPopupInfo> getEventStoryInfoList() const;  // by event, the latest first
    GoalStoryPopupInfo getCasinoStoryInfoList() const;
};
