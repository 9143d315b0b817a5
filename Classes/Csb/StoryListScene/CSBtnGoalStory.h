#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Story/StoryListService.h"

// The button for a group of stories. It shows how many of them have been read. A tap opens the list of the stories.
class CSBtnGoalStory : public BaseCsb {
public:
    // Full: as wide as the list. Left, Right: for one of two columns. Chara: with a traveller's figure.
    enum class ShapeType { Full, Left, Right, Chara };

    CSBtnGoalStory(ShapeType shape, GoalStoryPopupInfo group);  // `group`: the stories that a tap lists
    bool init() override;

protected:
    virtual void onTap();  // opens the list of the stories
    const GoalStoryPopupInfo& getGroup() const { return _group; }

private:
    ShapeType _shape;
    GoalStoryPopupInfo _group;  // the stories that a tap lists in a popup
};
