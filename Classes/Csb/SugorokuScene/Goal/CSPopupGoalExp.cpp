#include "Csb/SugorokuScene/Goal/CSPopupGoalExp.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"
#include "engine/ui/Text.h"

using namespace engine;

// Opens when the party has arrived at its destination.
bool CSPopupGoalExp::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    showTickets(window);
    auto* experience = need<Text>(window, "Text_02");
    experience->setText(PWUtils::StringUtil::commaFormat(_goal.experience));

    for (std::size_t i = 0; i < _goal.party.size(); ++i) {
        auto* panel = make<CSCharaGoalPanel>(static_cast<int>(i), _goal.party[i]);  // `i`: its place in the grid
        need(window, "CS_change_L")->addChild(panel);
        const bool hasTravelled = _goal.party[i].state != 0;  // else the character has rested
        if (hasTravelled) _panelsToFill.push_back(panel);
    }
    return true;
}

void CSPopupGoalExp::showTickets(Node* window) {
    auto* count = need<Text>(window, "Text_01");
    count->setText(std::to_string(_goal.tickets));
    // A long number would cover the words after it.
    if (_goal.tickets >= 100) {
        constexpr const char* wordsFurtherRight = "　枚ゲット!!";  // begins with a wide space
        need<Text>(window, "Text_get")->setText(wordsFurtherRight);
    }
    if (_goal.tickets >= 1000) {
        count->setFontSize(70);  // else four digits would not fit
        count->setScale(0.9f, 1);
    }
}

void CSPopupGoalExp::show(std::function<void()> onShown) {
    BasePopup::show([this, onShown = std::move(onShown)] {
        if (onShown) onShown();
        startExpEarningEffect();
    });
}

void CSPopupGoalExp::startExpEarningEffect() {
    for (auto* panel : _panelsToFill) panel->updateExpBar(_goal.bars[panel->getType()]);
    scheduleOnce(this, "showNextBtnDelay", CSCharaGoalPanel::secondsToFill, [this] { notify(onExpAnimFinish); });
}

void CSPopupGoalExp::skipExpBarAnimation() {
    for (auto* panel : _panelsToFill) panel->skipExpBarAnimation();
}
