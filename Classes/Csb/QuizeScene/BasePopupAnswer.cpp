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
    : BasePopup(std::move(file)), _quiz(quiz), _secondsLeft(quiz->getTimeLimit()) {}

bool BasePopupAnswer::init() {
    BasePopup::init();
    addTimer();
    Node* window = need(getCsb(), "Goal_popup_BG");
    for (const std::string& choice : _quiz->getChoiceList()) {
        const int index = static_cast<int>(_choices.size());
        _choices.push_back(need(window, std::string("Q_") + letters[index] + "_node"));
        showChoice(index, _choices.back(), choice);
    }
    return true;
}

void BasePopupAnswer::addTimer() {
    Node* window = need(getCsb(), "Goal_popup_BG");
    _timer = make<RadialProgress>(loadPicture("Quize_timer_circle.png"));
    _timer->setAnchor({0.5f, 0.5f});
    _timer->setPosition(need(window, "Quize_timer_7")->position());
    window->addChild(_timer);
}

void BasePopupAnswer::addBtnEvent() {
    for (int i = 0; i < static_cast<int>(_choices.size()); ++i)
        addButton(getButtonPath(i), [this, i] { onTap(i); })->ignoreHastyTaps();
}

void BasePopupAnswer::show(std::function<void()> onShown) {
    BasePopup::show([this, onShown = std::move(onShown)] {
        setUpdating(true);  // starts the countdown
        if (onShown) onShown();
    });
}

// ---- The clock ----

// True if the popup would get no touches, as under a notice or a login bonus.
bool BasePopupAnswer::isCovered() const {
    const auto touchedNodes = nodesAt(_timer->toWorld({}));
    return std::ranges::count(touchedNodes, need(getCsb(), "collision")) == 0;
}

// Called in each frame until the player has answered or the time is up.
void BasePopupAnswer::update(float seconds) {
    if (isCovered()) return;  // the countdown pauses while another popup hides the choices
    constexpr float lastMoment = 0.1f;
    _secondsLeft -= seconds;
    const float limit = _quiz->getTimeLimit();
    const float remainingPercent = limit > 0 ? _secondsLeft * 100 / limit : 0;
    _timer->setPercent(100 - remainingPercent);
    tick(seconds);                                    // the sound of the clock
    if (_secondsLeft < lastMoment) disableButtons();  // from now on, it is too late to answer
    if (_secondsLeft < 0) onTimeUp();                 // also ends the calls of update()
}

// After a long frame, several ticks may be due, but only one is played.
void BasePopupAnswer::tick(float seconds) {
    constexpr float secondsBetweenTicks = 0.25f;
    _secondsSinceTick += seconds;
    const bool isTickDue = _secondsSinceTick >= secondsBetweenTicks;
    if (!isTickDue) return;
    _secondsSinceTick = std::fmod(_secondsSinceTick, secondsBetweenTicks);
    sounds()->playEffect(Sound::tick);
}

// Called when the player has not answered in time. The popup says so for a moment, and then closes.
void BasePopupAnswer::onTimeUp() {
    constexpr int noChoice = -1;
    setUpdating(false);  // stops the countdown
    sounds()->playEffect(Sound::wrong);
    dimAllChoicesBut(noChoice);
    auto* timeUp = addPart<SimpleCsb>(this, need(getCsb(), "Goal_popup_BG/node_Quize_timeup"), "Quize_timeup.csb");
    timeUp->getCsb()->setVisible(true);
    timeUp->playAnimation("in", [this] { close(/*isTimeUp=*/true); });
}

// ---- The answer ----

void BasePopupAnswer::disableButtons() {
    for (int i = 0; i < static_cast<int>(_choices.size()); ++i)
        if (Button* button = getButton(getButtonPath(i))) button->setEnabled(false);
}

void BasePopupAnswer::dimAllChoicesBut(int index) {
    constexpr int dim = 85;
    for (int i = 0; i < static_cast<int>(_choices.size()); ++i)
        if (i != index) _choices[i]->setOpacity(dim);
}

void BasePopupAnswer::onTap(int index) {
    constexpr float secondsUntilMark = 0.5f;
    setUpdating(false);  // stops the countdown
    disableButtons();
    dimAllChoicesBut(index);
    const auto answer = _quiz->getAnswerTypeWithTapIndex(index);
    _quiz->loadAnswerData(answer);  // also gives the reward for a right one
    const bool isRight = answer == QuizeService::AnswerType::Right;
    scheduleOnce(this, "markShowDelay", secondsUntilMark, [this, index, isRight] { markAnswer(index, isRight); });
}

void BasePopupAnswer::markAnswer(int index, bool isRight) {
    constexpr const char *rightMark = "in_01", *wrongMark = "in_02";
    sounds()->playEffect(isRight ? Sound::right : Sound::wrong);
    Node* place = need(_choices[index], std::string("node_Quize_answer_") + letters[index]);
    auto* mark = addPart<SimpleCsb>(this, place, "Quize_answer.csb");
    mark->getCsb()->setVisible(true);
    mark->playAnimation(isRight ? rightMark : wrongMark, [this] { close(/*isTimeUp=*/false); });
}

void BasePopupAnswer::close(bool isTimeUp) {
    constexpr float secondsToLook = 0.5f;
    scheduleOnce(this, "popupHideDelay", secondsToLook, [this, isTimeUp] { playClosing(isTimeUp); });
}

void BasePopupAnswer::playClosing(bool isTimeUp) {
    constexpr int framesUntilTimerHides = 10;
    fireAfterFrameCount(framesUntilTimerHides, [this] { _timer->setVisible(false); });
    hide([this, isTimeUp] { onHide(isTimeUp); });
}
