#include "Csb/StoryListScene/CSPopupMenuStory.h"
#include "GameEvents.h"
#include "Utils/StringUtil.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;
using LockState = GoalStoryInfo::LockState;

// Returns whether any story of that type is still locked.
static bool hasLocked(const GoalStoryPopupInfo& group, StorySceneOrigin::StoryType type) {
    return std::ranges::any_of(group.stories, [type](const GoalStoryInfo& story) {
        return story.type == type && story.lockState == LockState::Locked;
    });
}

// Lists the stories of a group, says how many of them have been read, and gives hints on how to unlock the others.
bool CSPopupMenuStory::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* title = need<Text>(window, "Text_01");
    title->setText(_group.title);
    const bool isEvent = _group.eventId > 0;
    if (isEvent) {  // the titles of events are long
        constexpr float smallFont = 34;
        constexpr Vec2 positionOfLongTitle{285, 408};
        title->setFontSize(smallFont);
        title->setPosition(positionOfLongTitle);
    }
    auto* progress = need<Text>(window, "Text_02");
    progress->setText(std::to_string(_group.readCount) + "/" + std::to_string(_group.totalCount));

    // Two hints, each shown while it can help. A town's usual stories need the arrival of all six travellers. Some
    // towns also have a special story, which needs a smaller party.
    need(window, "hints/for_all")->setVisible(hasLocked(_group, StorySceneOrigin::StoryType::Goal));
    need(window, "hints/for_some")->setVisible(hasLocked(_group, StorySceneOrigin::StoryType::GoalSpecial));

    auto* list = need<ListView>(window, "ListView");
    for (const GoalStoryInfo& story : _group.stories) list->append(make<CSBtnGoalStoryStart>(story));
    fitWindowToStories();
    return true;
}

// Makes the list only as high as its rows, if they do not fill it. The upper edge stays. Returns the height that the
// list has lost.
static float cutListBelowRows(ListView* list) {
    const auto [width, fullHeight] = list->size();
    list->setSize({width, 0});  // innerSize() is never less than size(), so only now it is the height of the rows
    const float height = std::min(list->innerSize().height, fullHeight);
    const float lostHeight = fullHeight - height;
    list->setSize({width, height});
    list->setY(list->position().y + lostHeight);  // the position is that of the lower edge
    return lostHeight;
}

// When the stories do not fill the list, the popup ends below the last one, and moves to the middle of the screen
// again.
void CSPopupMenuStory::fitWindowToStories() {
    constexpr float hintHeight = 32;
    Node* window = need(getCsb(), "Goal_popup_BG");
    Node* sheet = need(window, "sheet");  // the paper behind the list and the hints
    Node* hints = need(window, "hints");
    const float unusedHeight = cutListBelowRows(need<ListView>(window, "ListView"));
    hints->setY(hints->position().y + unusedHeight);  // they follow the list's lower edge

    const bool hasHint = std::ranges::any_of(hints->children(), &Node::isVisible);
    const float cutHeight = hasHint ? unusedHeight : unusedHeight + hintHeight;  // without hints, their line is cut off
    sheet->setSize({sheet->size().width, sheet->size().height - cutHeight});
    sheet->setY(sheet->position().y + cutHeight);
    window->setY(window->position().y - cutHeight / 2);  // back to the middle of the screen
}

void CSPopupMenuStory::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}

// Shows the story's number and title. A locked story has no button, and may say at which level it is unlocked.
bool CSBtnGoalStoryStart::init() {
    BaseCsb::init();
    const int minDigits = _story.type == StorySceneOrigin::StoryType::Event ? 1 : 3;  // "ep.1", but "ep.001" in towns
    auto* number = need<Text>(getCsb(), "btn_01/Text_01");
    auto* title = need<Text>(getCsb(), "btn_01/Text_02");
    number->setText("ep." + PWUtils::StringUtil::padded(_story.episode, minDigits));
    title->setText(_story.title);
    if (_story.lockState == LockState::LockedByLevel) {
        auto* neededLevel = need<Text>(getCsb(), "btn_01/Text_03");
        neededLevel->setText(_story.unlockText);
    }
    constexpr const char *open = "on", *locked = "off_2", *lockedByLevel = "off_1";  // the layout's animations
    constexpr const char* looks[] = {open, locked, lockedByLevel};                   // in the order of LockState
    playAnimation(looks[static_cast<int>(_story.lockState)]);
    if (_story.lockState == LockState::Open) addPlayButton();
    return true;
}

// A finger that scrolls the list may leave the screen on this button. That is no tap, so this follows all phases of the
// touch.
void CSBtnGoalStoryStart::addPlayButton() {
    ButtonWick* button = addButton("//btn_01");
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended}) {
        button->attachCallafunc(phase, [this, button, phase] {
            const bool isTap = _guard.isTap(button->getButton(), phase);
            if (isTap) dispatchEvent(GameEvent::moveToAlbumStory, _story);
        });
    }
}
