#include "Csb/StoryListScene/CSBtnGoalStory.h"
#include "GameEvents.h"
#include "engine/ui/Text.h"

using namespace engine;

static const char* layoutOf(CSBtnGoalStory::ShapeType shape) {
    constexpr const char* layouts[] = {"menu_list_02.csb", "menu_list_03_L.csb", "menu_list_03_R.csb",
                                       "menu_list_04.csb"};
    return layouts[static_cast<int>(shape)];
}

CSBtnGoalStory::CSBtnGoalStory(ShapeType shape, GoalStoryPopupInfo group)
    : BaseCsb(layoutOf(shape)), _shape(shape), _group(std::move(group)) {}

bool CSBtnGoalStory::init() {
    BaseCsb::init();
    need<Text>(getCsb(), "btn_01/Text_02")
        ->setText(std::to_string(_group.readCount) + "/" + std::to_string(_group.totalCount));
    if (_shape != ShapeType::Chara) need<Text>(getCsb(), "btn_01/Text_01")->setText(_group.title);
    need(getCsb(), "//new")->setVisible(false);
    addButton("//btn_01", [this] { onTap(); });
    return true;
}

void CSBtnGoalStory::onTap() { dispatchEvent(GameEvent::showPopupStoryList, _group); }
