#include "Csb/StoryListScene/CSPopupMenuStory.h"
#include "GameEvents.h"
#include "Utils/StringUtil.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Text.h"
#include <algorithm>

using namespace engine;
using LockState = GoalStoryInfo::LockState;

static bool hasLocked(const GoalStoryPopupInfo& group, StorySceneOrigin::StoryType type) {
    return std::ranges::any_of(group.stories, [type](const GoalStoryInfo& story) {
        return story.type == type && story.lockState == LockState::Locked;
    });
}

bool CSPopupMenuStory::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    showTitle(window);
    auto* progress = need<Text>(window, "Text_02");
    progress->setText(std::to_string(_group.readCount) + "/" + std::to_string(_group.totalCount));

    // Hints on how to unlock the stories that are still locked: a town's usual ones need a party of all six characters,
    // and special ones a smaller party.
    need(window, "hints/for_all")->setVisible(hasLocked(_group, StorySceneOrigin::StoryType::Goal));
    need(window, "hints/for_some")->setVisible(hasLocked(_group, StorySceneOrigin::StoryType::GoalSpecial));

    auto* list = need<ListView>(window, "ListView");
    for (const GoalStoryInfo& story : _group.stories) list->append(make<CSBtnGoalStoryStart>(story));
    fitWindowToStories();
    return true;
}

void CSPopupMenuStory::showTitle(Node* window) {
    auto* title = need<Text>(window, "Text_01");
    title->setText(_group.title);
    const bool isEvent = _group.eventId > 0;
    if (isEvent) {
        constexpr float smallFont = 34;
        constexpr Vec2 positionOfLongTitle{285, 408};
        title->setFontSize(smallFont);
        title->setPosition(positionOfLongTitle);
    }
}

static float emptyHeightOf(const ListView* list) {
    const Node* lastRow = list->item(list->count() - 1);
    return lastRow ? lastRow->boundingBox().y : list->size().height;
}

static float emptyHeightOfHints(const Node* hints) {
    constexpr float height = 32;
    const bool hasHint = std::ranges::any_of(hints->children(), &Node::isVisible);
    return hasHint ? 0 : height;
}

static void cutOffBelow(Node* node, float height) {
    node->setSize({node->size().width, node->size().height - height});
    node->setY(node->position().y + height);
}

// Makes the popup only as high as its stories and hints need, and keeps it in the middle of the screen.
void CSPopupMenuStory::fitWindowToStories() {
    Node* window = need(getCsb(), "Goal_popup_BG");
    Node* sheet = need(window, "sheet");  // the paper behind the list and the hints
    Node* hints = need(window, "hints");
    auto* list = need<ListView>(window, "ListView");
    const float emptyHeight = emptyHeightOf(list);  // below the last story
    cutOffBelow(list, emptyHeight);
    hints->setY(hints->position().y + emptyHeight);  // the list now ends higher, and the hints follow it

    const float unusedHeight = emptyHeight + emptyHeightOfHints(hints);
    cutOffBelow(sheet, unusedHeight);
    // The sheet has lost this height at its lower edge only, so its middle is now too high by half of it.
    window->setY(window->position().y - unusedHeight / 2);
}

void CSPopupMenuStory::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}

static const char* animationOf(LockState state) {
    switch (state) {
    case LockState::Open: return "on";
    case LockState::Locked: return "off_2";
    case LockState::LockedByLevel: return "off_1";
    }
    return "";
}

bool CSBtnGoalStoryStart::init() {
    BaseCsb::init();
    const int minDigits = _story.type == StorySceneOrigin::StoryType::Event ? 1 : 3;
    auto* number = need<Text>(getCsb(), "btn_01/Text_01");
    auto* title = need<Text>(getCsb(), "btn_01/Text_02");
    number->setText("ep." + PWUtils::StringUtil::padded(_story.episode, minDigits));
    title->setText(_story.title);
    if (_story.lockState == LockState::LockedByLevel) {
        auto* neededLevel = need<Text>(getCsb(), "btn_01/Text_03");
        neededLevel->setText(_story.unlockText);
    }
    playAnimation(animationOf(_story.lockState));
    if (_story.lockState == LockState::Open) addPlayButton();
    return true;
}

// A finger that scrolls the list, and is lifted on the button, must not start the story.
void CSBtnGoalStoryStart::addPlayButton() {
    ButtonWick* button = addButton("//btn_01");
    // _guard needs every phase of a touch to recognise a tap.
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended}) {
        button->attachCallafunc(phase, [this, button, phase] {
            const bool isTap = _guard.isTap(button->getButton(), phase);
            if (isTap) dispatchEvent(GameEvent::moveToAlbumStory, _story);
        });
    }
}
