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
    if (_group.eventId > 0) {  // the titles of events are long
        title->setFontSize(34);
        title->setPosition({285, 408});
    }
    need<Text>(window, "Text_02")->setText(std::to_string(_group.readCount) + "/" + std::to_string(_group.totalCount));
    using enum StorySceneOrigin::StoryType;
    for (auto [hint, type] : {std::pair{"hints/for_all", Goal}, {"hints/for_some", GoalSpecial}})
        need(window, hint)->setVisible(std::ranges::any_of(_group.stories, [type](const GoalStoryInfo& story) {
            return story.type == type && story.lockState == LockState::Locked;
        }));

    auto* list = need<ListView>(window, "ListView");
    for (auto& story : _group.stories) list->append(make<CSBtnGoalStoryStart>(story));
    fitToList();
    return true;
}

// The sheet ends below the last story, and stays in the middle of the screen.
void CSPopupMenuStory::fitToList() {
    constexpr float roomForHint = 32;
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* list = need<ListView>(window, "ListView");
    const auto [width, before] = list->size();
    list->setSize({width, 0});  // then its content is only as high as the rows
    const float height = std::min(list->innerSize().height, before), less = before - height;
    list->setSize({width, height});
    Node *sheet = need(window, "sheet"), *hints = need(window, "hints");
    for (Node* part : {static_cast<Node*>(list), hints}) part->setY(part->position().y + less);
    const bool hasHint = std::ranges::any_of(hints->children(), &Node::isVisible);
    const float cut = hasHint ? less : less + roomForHint;
    sheet->setSize({sheet->size().width, sheet->size().height - cut});
    sheet->setY(sheet->position().y + cut);
    window->setY(window->position().y - cut / 2);
}

void CSPopupMenuStory::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}

bool CSBtnGoalStoryStart::init() {
    BaseCsb::init();
    const int digits = _story.type == StorySceneOrigin::StoryType::Event ? 1 : 3;
    need<Text>(getCsb(), "btn_01/Text_01")->setText("ep." + PWUtils::StringUtil::padded(_story.episode, digits));
    need<Text>(getCsb(), "btn_01/Text_02")->setText(_story.title);
    if (_story.lockState == LockState::LockedByLevel)
        need<Text>(getCsb(), "btn_01/Text_03")->setText(_story.unlockText);
    constexpr const char* looks[] = {"on", "off_2", "off_1"};
    playAnimation(looks[static_cast<int>(_story.lockState)]);
    if (_story.lockState != LockState::Open) return true;
    ButtonWick* row = addButton("//btn_01");
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended})
        row->attachCallafunc(phase, [this, row, phase] {
            if (_guard.isTap(row->getButton(), phase)) dispatchEvent(GameEvent::moveToAlbumStory, _story);
        });
    return true;
}
