#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Story/StoryListService.h"

// A group of stories, such as those of a town, with the number of those that have been read. A tap lists them.
class CSBtnGoalStory : public BaseCsb {
public:
    // Full: as wide as the list. Left, Right: half as wide, in that column. Chara: with a character's figure.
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
