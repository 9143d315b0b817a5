#include "Csb/StoryListScene/CSPopupMenuStory.h"
#include "GameEvents.h"
#include "Utils/StringUtil.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;
using LockState = GoalStoryInfo::LockState;

bool CSPopupMenuStory::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* title = need<Text>(window, "Text_01");
    title->setText(_group.title);
    const bool isEvent = _group.eventId > 0;
    if (isEvent) {  // the titles of events are long
        title->setFontSize(34);
        title->setPosition({285, 408});
    }
    need<Text>(window, "Text_02")->setText(std::to_string(_group.readCount) + "/" + std::to_string(_group.totalCount));

    // Hints on how to unlock the stories that are told on arrival in a town
    auto hasLocked = [this](StorySceneOrigin::StoryType type) {
        return std::ranges::any_of(_group.stories, [type](const GoalStoryInfo& story) {
            return story.type == type && story.lockState == LockState::Locked;
        });
    };
    need(window, "hints/for_all")->setVisible(hasLocked(StorySceneOrigin::StoryType::Goal));
    need(window, "hints/for_some")->setVisible(hasLocked(StorySceneOrigin::StoryType::GoalSpecial));

    auto* list = need<ListView>(window, "ListView");
    for (const GoalStoryInfo& story : _group.stories) list->append(make<CSBtnGoalStoryStart>(story));
    fitToList();
    return true;
}

// When a few stories do not fill the list, makes the popup end below the last one, and centres it again.
void CSPopupMenuStory::fitToList() {
    constexpr float hintHeight = 32;
    Node* window = need(getCsb(), "Goal_popup_BG");
    Node* sheet = need(window, "sheet");  // the popup's background
    Node* hints = need(window, "hints");
    auto* list = need<ListView>(window, "ListView");

    const auto [width, fullHeight] = list->size();
    list->setSize({width, 0});  // now innerSize() is only as high as the rows
    const float height = std::min(list->innerSize().height, fullHeight);
    const float unusedHeight = fullHeight - height;
    list->setSize({width, height});
    list->setY(list->position().y + unusedHeight);
    hints->setY(hints->position().y + unusedHeight);

    const bool hasHint = std::ranges::any_of(hints->children(), &Node::isVisible);
    const float cutHeight = hasHint ? unusedHeight : unusedHeight + hintHeight;
    sheet->setSize({sheet->size().width, sheet->size().height - cutHeight});
    sheet->setY(sheet->position().y + cutHeight);
    window->setY(window->position().y - cutHeight / 2);
}

void CSPopupMenuStory::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}

bool CSBtnGoalStoryStart::init() {
    BaseCsb::init();
    const int minDigits = _story.type == StorySceneOrigin::StoryType::Event ? 1 : 3;
    need<Text>(getCsb(), "btn_01/Text_01")->setText("ep." + PWUtils::StringUtil::padded(_story.episode, minDigits));
    need<Text>(getCsb(), "btn_01/Text_02")->setText(_story.title);
    if (_story.lockState == LockState::LockedByLevel)
        need<Text>(getCsb(), "btn_01/Text_03")->setText(_story.unlockText);
    constexpr const char* looks[] = {"on", "off_2", "off_1"};  // in the order of LockState
    playAnimation(looks[static_cast<int>(_story.lockState)]);
    if (_story.lockState == LockState::Open) addStartButton();
    return true;
}

// Listens to all phases of a touch, as a finger that scrolls the list may end on the button without having tapped it.
void CSBtnGoalStoryStart::addStartButton() {
    ButtonWick* button = addButton("//btn_01");
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended}) {
        button->attachCallafunc(phase, [this, button, phase] {
            const bool isTap = _guard.isTap(button->getButton(), phase);
            if (isTap) dispatchEvent(GameEvent::moveToAlbumStory, _story);
        });
    }
}
