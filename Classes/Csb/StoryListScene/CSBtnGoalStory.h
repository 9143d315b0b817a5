#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Story/StoryListService.h"

// A group of stories in the list, and how many of them have been read. A tap asks for the group's popup.
class CSBtnGoalStory : public BaseCsb {
public:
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
