#pragma once
#include "engine/ui/Button.h"
#include <array>

// Gives a layout's button the behaviour common to all of the game's buttons: a pressed look, a sound, and a callback
// for each touch phase. After a tap, all buttons ignore taps for a moment, so that two quick taps never start two
// things. A popup that closes calls initBtn(), so that the buttons behind it work at once.
class ButtonWick : public engine::Ref {
public:
    using Phase = engine::TouchPhase;

    // If there is no button at `path`, the constructor logs that, and the ButtonWick does nothing.
    ButtonWick(engine::Node* root, const std::string& path);  // `path` names a button below `root`

    engine::Button* getButton() const { return _button; }
    void attachCallafunc(Phase phase, std::function<void()> callback);  // sets what to call in this phase of each touch
    void clearCallbacks() { _callbacks = {}; }                          // makes taps have no effect any more
    void setPushSE(const std::string& sound);                           // sets the sound of a tap; "": no sound
    // After a tap on this button, all buttons ignore taps for `seconds`.
    void setReleaseInterval(float seconds) { _releaseInterval = seconds; }

    // `showsLockedPicture`: whether to show the layout's picture of the locked button, too.
    void lock(bool showsLockedPicture = false);  // greys the button out, and ignores taps
    void unlock();                               // lets the player tap the button again, and shows it as before lock()
    void setUnlocked(bool isUnlocked) { isUnlocked ? unlock() : lock(); }

    // Call this for a button that spends or gives away something, or whose effect cannot be undone. Quick taps just
    // after a popup has opened or closed are probably meant for something else.
    void ignoreHastyTaps() { _ignoresHastyTaps = true; }  // ignores quick taps just after a popup has opened or closed
    // Called when a popup opens or closes. If the player is tapping quickly at that moment, buttons with
    // ignoreHastyTaps() ignore the rest of these taps, for at most two seconds.
    static void guardAgainstHastyTaps();

    static void initBtn();  // lets all buttons work again at once, although one has just been tapped

private:
    void pushBtn(Phase phase);                                  // called for each phase of a touch
    bool ignoresTap() const;                                    // true: the tap came too soon after a tap or a popup
    int pressedOpacity() const { return _restingOpacity / 2; }  // the button's opacity while a finger is on it
    void showPressed();                                         // dims the button, and moves it down a little
    void showReleased();                                        // makes the button look as before the touch

    engine::RefPtr<engine::Button> _button;
    int _restingOpacity;
    float _restingY;
    engine::Color _restingColor;
    float _releaseInterval = 0.5f;
    bool _ignoresHastyTaps = false;  // true: quick taps just after a popup has opened or closed do nothing
    std::string _sound;
    std::array<std::function<void()>, 4> _callbacks;  // the callback for each phase of a touch
};
