#pragma once
#include "engine/ui/Button.h"
#include <array>

// Gives a layout's button the behaviour common to all of the game's buttons: a pressed look, a sound, and a callback
// for each touch phase. After a tap, all buttons ignore touches for a moment, so that two quick taps never start two
// things. Only a popup that closes ends this pause before its time.
class ButtonWick : public engine::Ref {
public:
    using Phase = engine::TouchPhase;

    // `path` names a button below `root`. A missing button is logged and can never be tapped.
    ButtonWick(engine::Node* root, const std::string& path);

    engine::Button* getButton() const { return _button; }
    void attachCallafunc(Phase phase, std::function<void()> callback);
    void clearCallbacks() { _callbacks = {}; }
    void setPushSE(const std::string& sound);  // "": silent
    void setReleaseInterval(float seconds) { _releaseInterval = seconds; }

    // Ignores taps, and greys the button out or shows its own picture for that.
    void lock(bool showsLockedPicture = false);
    void unlock();
    void setUnlocked(bool isUsable) { isUsable ? unlock() : lock(); }

    // For what spends, gives away or cannot be undone. For two seconds after a popup opens or closes, ignores taps that
    // continue a series begun before.
    void setDeliberate() { _isDeliberate = true; }
    static void noticePopup();  // one opens or closes in this frame

    // Ends the pause that follows a tap, for all buttons.
    static void initBtn();

private:
    void pushBtn(Phase phase);
    void press(bool pressed);

    engine::RefPtr<engine::Button> _button;
    int _restingOpacity;
    float _restingY;
    engine::Color _restingColor;
    float _releaseInterval = 0.5f;
    bool _isDeliberate = false;
    std::string _sound;
    std::array<std::function<void()>, 4> _callbacks;  // by phase
};
