#include "Module/UI/ButtonWick.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"

using namespace engine;

static constexpr int lockedOpacity = 76;

static const std::string pauseTimer = "pause_after_tap";

// Owns the timers for all buttons.
static Ref* allButtons() {
    struct AllButtons : Ref {};
    static auto* all = new AllButtons;
    return all;
}

ButtonWick::ButtonWick(Node* root, const std::string& path)
    : _button(need<Button>(root, path)), _restingOpacity(_button->opacity()), _restingY(_button->position().y),
      _restingColor(_button->color()) {
    setPushSE(Sound::tap);
    _button->setTouchFunction(whileAlive(this, [this](Widget*, Phase phase) { pushBtn(phase); }));
}

void ButtonWick::attachCallafunc(Phase phase, std::function<void()> callback) {
    _callbacks[static_cast<std::size_t>(phase)] = std::move(callback);
}

void ButtonWick::setPushSE(const std::string& sound) {
    _sound = sound;
    if (!sound.empty()) sounds()->preloadEffect(sound);
}

void ButtonWick::lock(bool showsLockedPicture) {
    _button->setOpacity(lockedOpacity);
    _button->setEnabled(false);
    if (showsLockedPicture) _button->setBright(false);
}

void ButtonWick::unlock() {
    _button->setColor(_restingColor);
    _button->setOpacity(255);
    _button->setEnabled(true);
    _button->setBright(true);
    _button->setTouchEnabled(true);
}

// When a popup last opened or closed; 0 if that was more than two seconds ago. A touch that began earlier may be meant
// for what was on the screen before.
static unsigned lastPopupFrame = 0;

void ButtonWick::guardAgainstHastyTaps() {
    constexpr float secondsToNotice = 2;
    lastPopupFrame = frameNumber();
    scheduleOnce(allButtons(), "popup_is_seen", secondsToNotice, [] { lastPopupFrame = 0; });
}

// ignoresTap() only asks whether the timer still runs.
static void pauseAllButtons(float seconds) { scheduleOnce(allButtons(), pauseTimer, seconds, /*function=*/{}); }

void ButtonWick::initBtn() { unschedule(allButtons(), pauseTimer); }

bool ButtonWick::ignoresTap() const {
    const bool isTooSoon = isScheduled(allButtons(), pauseTimer);
    const bool beganBeforePopup = _button->firstTapFrame() <= lastPopupFrame;
    return isTooSoon || (_ignoresHastyTaps && beganBeforePopup);
}

// Called when a finger touches the button, moves, and leaves, and also if the system cancels the touch. A touch too
// soon after another one is probably a mistake, and ends without a callback.
void ButtonWick::pushBtn(Phase phase) {
    RefPtr<ButtonWick> alive = this;  // the callback may remove the button
    switch (phase) {
    case Phase::Began: showPressed(); break;
    case Phase::Moved: break;
    case Phase::Ended:
        showReleased();
        if (ignoresTap()) return;
        if (!_sound.empty()) sounds()->playEffect(_sound);
        if (_releaseInterval > 0) pauseAllButtons(_releaseInterval);
        break;
    case Phase::Cancelled:
        showReleased();
        if (ignoresTap()) return;
        break;
    }
    // A copy, since the callback may replace itself.
    const std::function<void()> callback = _callbacks[static_cast<std::size_t>(phase)];
    if (callback) callback();
}

void ButtonWick::showPressed() {
    constexpr float sinkingDepth = 5;
    _button->setOpacity(pressedOpacity());
    _button->setY(_restingY - sinkingDepth);
}

void ButtonWick::showReleased() {
    const bool hasNewOpacity = _button->opacity() != pressedOpacity();  // lock() or an animation has changed it
    if (!hasNewOpacity) _button->setOpacity(_restingOpacity);
    _button->setY(_restingY);
}
