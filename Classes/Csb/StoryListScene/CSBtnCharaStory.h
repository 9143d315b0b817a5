#pragma once
#include "Csb/StoryListScene/CSBtnGoalStory.h"
#include "DataModel/Party/CharaType.h"

class CSBtnCharaStory : public CSBtnGoalStory {
public:
    CSBtnCharaStory(CharaType chara, GoalStoryPopupInfo group)
        : CSBtnGoalStory(ShapeType::Chara, std::move(group)), _chara(chara) {}
    bool init() override;

protected:
    void onTap() override;

private:
    void addFigure();

    CharaType _chara;
};
