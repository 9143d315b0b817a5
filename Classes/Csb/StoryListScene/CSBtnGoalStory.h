#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Story/StoryListService.h"

// The button for a group of stories, such as those of a town. The button shows how many of the stories have been read.
// A tap opens the list of the stories.
class CSBtnGoalStory : public BaseCsb {
public:
    // The shape of the button. Full: as wide as the list. Left, Right: half as wide, in the left or right column.
    // Chara: with a character's figure.
    enum class ShapeType { Full, Left, Right, Chara };

    CSBtnGoalStory(ShapeType shape, GoalStoryPopupInfo group);
    bool init() override;

protected:
    virtual void onTap();
    const GoalStoryPopupInfo& getGroup() const { return _group; }

private:
    ShapeType _shape;
    GoalStoryPopupInfo _group;
};
