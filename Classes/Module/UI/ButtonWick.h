#pragma once
#include "engine/ui/Button.h"
#include <array>

// What every button of the game has in common: it gives way under the finger, sounds, and tells its screen. After a
// tap, all buttons of the game rest for a moment, so that two quick taps never start two things.
class ButtonWick : public engine::Ref {
public:
    using Phase = engine::TouchPhase;

    // `path` leads to a button of the layout below `root`. One that is missing is logged, and never tapped.
    ButtonWick(engine::Node* root, const std::string& path);

    engine::Button* getButton() const { return _button; }
    void attachCallafunc(Phase phase, std::function<void()> callback);
    void clearCallbacks() { _callbacks = {}; }
    void setPushSE(const std::string& sound);  // "": silent
    void setReleaseInterval(float seconds) { _releaseInterval = seconds; }

    // Greyed out and deaf; with `alsoTouches` it no longer keeps touches from what lies behind.
    void lock(bool alsoTouches = false);
    void unlock();

    // Ends the rest that follows a tap.
    static void initBtn();

private:
    void pushBtn(Phase phase);
    void press(bool pressed);

    engine::RefPtr<engine::Button> _button;
    int _restingOpacity;
    float _restingY;
    engine::Color _restingColor;
    float _releaseInterval = 0.5f;
    std::string _sound;
    std::array<std::function<void()>, 4> _callbacks;  // by phase
    static inline bool _ended = false;                // a tap was completed; the others rest
};
