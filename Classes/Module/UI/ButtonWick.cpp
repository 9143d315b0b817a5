#include "Module/UI/ButtonWick.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"

using namespace engine;

static constexpr int lockedOpacity = 76;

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

void ButtonWick::lock(bool alsoTouches) {
    _button->setOpacity(lockedOpacity);
    _button->setEnabled(false);
    if (!alsoTouches) return;
    _button->setBright(false);
    _button->setTouchEnabled(false);
}

void ButtonWick::unlock() {
    _button->setColor(_restingColor);
    _button->setOpacity(255);
    _button->setEnabled(true);
    _button->setBright(true);
    _button->setTouchEnabled(true);
}

void ButtonWick::initBtn() { _ended = false; }

void ButtonWick::pushBtn(Phase phase) {
    RefPtr<ButtonWick> alive = this;
    auto callback = _callbacks[static_cast<std::size_t>(phase)];
    if (phase == Phase::Began) press(true);
    if (phase == Phase::Ended || phase == Phase::Cancelled) {
        press(false);
        if (_ended) return;
        if (phase == Phase::Ended) {
            _ended = true;
            if (!_sound.empty()) sounds()->playEffect(_sound);
            if (_releaseInterval > 0) postAfter(_releaseInterval, initBtn);
        }
    }
    if (callback) callback();
    if (phase == Phase::Ended && _releaseInterval <= 0) initBtn();
}

void ButtonWick::press(bool pressed) {
    _button->setOpacity(pressed ? _restingOpacity / 2 : _restingOpacity);
    _button->setY(pressed ? _restingY - 5 : _restingY);
}
