#pragma once
#include "Module/UI/BasePopup.h"
#include "Module/UI/TapGuard.h"
#include "Service/Story/StoryListService.h"

// The stories of one town, event or character.
class CSPopupMenuStory : public BasePopup {
public:
    explicit CSPopupMenuStory(GoalStoryPopupInfo group) : BasePopup("popup_menu_story.csb"), _group(std::move(group)) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    void showTitle(engine::Node* window);
    void fitWindowToStories();

    GoalStoryPopupInfo _group;
};

// One story of CSPopupMenuStory: its number and title, and why it is locked.
class CSBtnGoalStoryStart : public BaseCsb {
public:
    explicit CSBtnGoalStoryStart(GoalStoryInfo story) : BaseCsb("menu_list_05.csb"), _story(std::move(story)) {}
    bool init() override;

private:
    void addPlayButton();

    GoalStoryInfo _story;
    TapGuard _guard;
};
