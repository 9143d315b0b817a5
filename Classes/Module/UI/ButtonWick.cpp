#include "Module/UI/ButtonWick.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"

using namespace engine;

static constexpr int lockedOpacity = 76;

// The pause after a tap lasts as long as this timer runs.
static const std::string pauseTimer = "pause_after_tap";
static Ref* allButtons() {
    struct AllButtons : Ref {};
    static AllButtons& all = *new AllButtons;
    return &all;
}

ButtonWick::ButtonWick(Node* root, const std::string& path)
    : _button(need<Button>(root, path)), _restingOpacity(_button->opacity()), _restingY(_button->position().y),
      _restingColor(_button->color()) {
    setPushSE(Sound::tap);
    _button->onTouch(whileAlive(this, [this](Widget*, Phase phase) { pushBtn(phase); }));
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

static unsigned lastPopup = 0;  // the frame in which one opened or closed, until nobody can have missed it
void ButtonWick::noticePopup() {
    constexpr float secondsToSeeIt = 2;
    lastPopup = frameNumber();
    scheduleOnce(allButtons(), "popup_is_seen", secondsToSeeIt, [] { lastPopup = 0; });
}

void ButtonWick::initBtn() { unschedule(allButtons(), pauseTimer); }

void ButtonWick::pushBtn(Phase phase) {
    RefPtr<ButtonWick> alive = this;
    auto callback = _callbacks[static_cast<std::size_t>(phase)];
    if (phase == Phase::Began) press(true);
    if (phase == Phase::Ended || phase == Phase::Cancelled) {
        press(false);
        if (isScheduled(allButtons(), pauseTimer)) return;
        if (_isDeliberate && _button->firstTapFrame() <= lastPopup) return;
    }
    if (phase == Phase::Ended) {
        if (!_sound.empty()) sounds()->playEffect(_sound);
        if (_releaseInterval > 0) scheduleOnce(allButtons(), pauseTimer, _releaseInterval, {});
    }
    if (callback) callback();
}

void ButtonWick::press(bool pressed) {
    const int pressedOpacity = _restingOpacity / 2;
    // Locked under the finger, it stays grey.
    if (pressed || _button->opacity() == pressedOpacity)
        _button->setOpacity(pressed ? pressedOpacity : _restingOpacity);
    _button->setY(pressed ? _restingY - 5 : _restingY);
}
