#include "Csb/QuizeScene/BasePopupAnswer.h"
#include "Module/UI/SimpleCsb.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Touch.h"
#include <algorithm>
#include <cmath>

using namespace engine;

BasePopupAnswer::BasePopupAnswer(std::string file, QuizeService* quiz)
    : BasePopup(std::move(file)), _quiz(quiz), _timeLeft(quiz->getTimeLimit()) {}

bool BasePopupAnswer::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    _timer = make<RadialProgress>(loadPicture("Quize_timer_circle.png"));
    _timer->setAnchor({0.5f, 0.5f});
    _timer->setPosition(need(window, "Quize_timer_7")->position());
    window->addChild(_timer);

    for (const std::string& choice : _quiz->getChoiceList()) {
        const int index = static_cast<int>(_choices.size());
        _choices.push_back(need(window, std::string("Q_") + letters[index] + "_node"));
        showChoice(index, _choices.back(), choice);
    }
    return true;
}

void BasePopupAnswer::addBtnEvent() {
    for (int i = 0; i < static_cast<int>(_choices.size()); ++i)
        addButton(buttonOf(i), [this, i] { onTap(i); })->setDeliberate();
}

void BasePopupAnswer::show(std::function<void()> shown) {
    BasePopup::show([this, shown = std::move(shown)] {
        setUpdating(true);
        if (shown) shown();
    });
}

// ---- The clock ----

// Whether a notice, a login bonus or a maintenance covers the question: then a touch would not reach it.
bool BasePopupAnswer::isCovered() const {
    const auto touchedNodes = nodesAt(_timer->toWorld({}));
    return std::ranges::count(touchedNodes, need(getCsb(), "collision")) == 0;
}

void BasePopupAnswer::update(float seconds) {
    if (isCovered()) return;
    constexpr float lastMoment = 0.1f, betweenTicks = 0.25f;
    _timeLeft -= seconds;
    const float limit = _quiz->getTimeLimit();
    _timer->setPercent(limit > 0 ? 100 - _timeLeft * 100 / limit : 100);
    _sinceTick += seconds;
    if (_sinceTick >= betweenTicks) {
        _sinceTick = std::fmod(_sinceTick, betweenTicks);
        sounds()->playEffect(Sound::tick);
    }
    if (_timeLeft < lastMoment) disableButtons();  // an answer can no longer compete with the end of the time
    if (_timeLeft < 0) onTimeUp();
}

void BasePopupAnswer::onTimeUp() {
    constexpr int noChoice = -1;
    setUpdating(false);  // stops the countdown
    sounds()->playEffect(Sound::wrong);
    dimAllBut(noChoice);
    auto* timeUp = addPart<SimpleCsb>(this, need(getCsb(), "Goal_popup_BG/node_Quize_timeup"), "Quize_timeup.csb");
    timeUp->getCsb()->setVisible(true);
    timeUp->playAnimation("in", false, [this] { close(/*isTimeUp=*/true); });
}

// ---- The answer ----

void BasePopupAnswer::disableButtons() {
    for (int i = 0; i < static_cast<int>(_choices.size()); ++i)
        if (Button* button = getButton(buttonOf(i))) button->setEnabled(false);
}

void BasePopupAnswer::dimAllBut(int index) {
    constexpr int dim = 85;
    for (int i = 0; i < static_cast<int>(_choices.size()); ++i)
        if (i != index) _choices[i]->setOpacity(dim);
}

void BasePopupAnswer::onTap(int index) {
    setUpdating(false);  // stops the countdown
    disableButtons();
    dimAllBut(index);
    const auto answer = _quiz->getAnswerTypeWithTapIndex(index);
    _quiz->loadAnswerData(answer);

    const bool isRight = answer == QuizeService::AnswerType::Right;
    auto showMark = [this, index, isRight] {
        sounds()->playEffect(isRight ? Sound::right : Sound::wrong);
        Node* place = need(_choices[index], std::string("node_Quize_answer_") + letters[index]);
        auto* mark = addPart<SimpleCsb>(this, place, "Quize_answer.csb");
        mark->getCsb()->setVisible(true);
        mark->playAnimation(isRight ? "in_01" : "in_02", false, [this] { close(/*isTimeUp=*/false); });
    };
    scheduleOnce(this, "markShowDelay", 0.5f, showMark);
}

// Closes the popup after half a second.
void BasePopupAnswer::close(bool isTimeUp) {
    auto hideAll = [this, isTimeUp] {
        fireAfterFrameCount(10, [this] { _timer->setVisible(false); });
        hide([this, isTimeUp] { onHide(isTimeUp); });
    };
    scheduleOnce(this, "popupHideDelay", 0.5f, hideAll);
}
