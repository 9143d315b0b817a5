#include "Csb/StoryListScene/CSBtnGoalStory.h"
#include "GameEvents.h"
#include "engine/ui/Text.h"

using namespace engine;

static const char* layoutOf(CSBtnGoalStory::ShapeType shape) {
    switch (shape) {
    case CSBtnGoalStory::ShapeType::Full: return "menu_list_02.csb";
    case CSBtnGoalStory::ShapeType::Left: return "menu_list_03_L.csb";
    case CSBtnGoalStory::ShapeType::Right: return "menu_list_03_R.csb";
    case CSBtnGoalStory::ShapeType::Chara: return "menu_list_04.csb";
    }
    return "";
}

CSBtnGoalStory::CSBtnGoalStory(ShapeType shape, GoalStoryPopupInfo group)
    : BaseCsb(layoutOf(shape)), _shape(shape), _group(std::move(group)) {}

// A button for a group of stories, such as those of a town. It shows how many of them the player has read, such as
// "3/12".
bool CSBtnGoalStory::init() {
    BaseCsb::init();
    auto* progress = need<Text>(getCsb(), "btn_01/Text_02");
    progress->setText(std::to_string(_group.readCount) + "/" + std::to_string(_group.totalCount));
    const bool hasTitle = _shape != ShapeType::Chara;  // a character's button shows a figure instead
    if (hasTitle) need<Text>(getCsb(), "btn_01/Text_01")->setText(_group.title);
    need(getCsb(), "//new")->setVisible(false);  // only CSBtnCharaStory shows this mark for new stories
    addButton("//btn_01", [this] { onTap(); });
    return true;
}

void CSBtnGoalStory::onTap() { dispatchEvent(GameEvent::showPopupStoryList, _group); }
