#pragma once
#include "engine/ui/Button.h"
#include <array>

// Gives a layout's button the behaviour common to all of the game's buttons: a pressed look, a sound, and a callback
// for each touch phase. After a tap, all buttons ignore taps for a moment, so that two quick taps never start two
// things. A popup that closes calls initBtn(), so that the buttons behind it work at once.
class ButtonWick : public engine::Ref {
public:
    using Phase = engine::TouchPhase;

    // `path` names a button below `root`. If there is none, this is logged, and the ButtonWick does nothing.
    ButtonWick(engine::Node* root, const std::string& path);

    engine::Button* getButton() const { return _button; }
    void attachCallafunc(Phase phase, std::function<void()> callback);
    void clearCallbacks() { _callbacks = {}; }
    void setPushSE(const std::string& sound);  // "": no sound
    // After a tap on this button, all buttons ignore taps for `seconds`.
    void setReleaseInterval(float seconds) { _releaseInterval = seconds; }

    // `showsLockedPicture`: whether to show the layout's picture of the locked button, too.
    void lock(bool showsLockedPicture = false);  // greys the button out, and ignores taps
    void unlock();
    void setUnlocked(bool isUnlocked) { isUnlocked ? unlock() : lock(); }

    // Call this for a button that spends or gives away something, or whose effect cannot be undone. Quick taps just
    // after a popup has opened or closed are probably meant for something else.
    void ignoreHastyTaps() { _ignoresHastyTaps = true; }
    // Called when a popup opens or closes. If the player is tapping quickly at that moment, buttons with
    // ignoreHastyTaps() ignore the rest of these taps, for at most two seconds.
    static void guardAgainstHastyTaps();

    static void initBtn();  // lets all buttons work again at once, although one has just been tapped

private:
    void pushBtn(Phase phase);
    bool ignoresTap() const;  // true: the tap came too soon after a tap or a popup
    int pressedOpacity() const { return _restingOpacity / 2; }
    void showPressed();
    void showReleased();

    engine::RefPtr<engine::Button> _button;
    int _restingOpacity;
    float _restingY;
    engine::Color _restingColor;
    float _releaseInterval = 0.5f;
    bool _ignoresHastyTaps = false;
    std::string _sound;
    std::array<std::function<void()>, 4> _callbacks;  // by phase
};
