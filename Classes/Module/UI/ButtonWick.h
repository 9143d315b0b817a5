#pragma once
#include "engine/ui/Button.h"
#include <array>

// Gives a layout's button the behaviour common to all of the game's buttons: a pressed look, a sound, and a callback
// for each touch phase. After a tap, all buttons ignore taps for a moment, so that two quick taps never start two
// things. initBtn() ends this pause early, when a popup closes.
class ButtonWick : public engine::Ref {
public:
    using Phase = engine::TouchPhase;

    // `path` names a button below `root`. If there is no such button, this is logged, and the ButtonWick does nothing.
    ButtonWick(engine::Node* root, const std::string& path);

    engine::Button* getButton() const { return _button; }
    void attachCallafunc(Phase phase, std::function<void()> callback);  // called in this phase of each touch
    void clearCallbacks() { _callbacks = {}; }                          // lets taps do nothing any more
    void setPushSE(const std::string& sound);                           // sets the sound of a tap; "": no sound
    // Sets how long all buttons ignore taps after a tap on this one.
    void setReleaseInterval(float seconds) { _releaseInterval = seconds; }

    // `showsLockedPicture`: whether to show the layout's picture of the locked button, too.
    void lock(bool showsLockedPicture = false);  // greys the button out, and ignores taps
    void unlock();
    void setUnlocked(bool isUnlocked) { isUnlocked ? unlock() : lock(); }

    // Call this for a button that spends or gives away something, or whose effect cannot be undone. For two seconds
    // after a popup has opened or closed, the button then ignores quick taps, which are probably meant for something
    // else.
    void ignoreHastyTaps() { _ignoresHastyTaps = true; }
    static void onPopupChanged();  // call this when a popup opens or closes

    static void initBtn();  // ends the pause after a tap, so that all buttons work again at once

private:
    void pushBtn(Phase phase);         // called for each phase of a touch
    bool ignoresTap() const;           // returns whether the tap that ends now does not count
    void showPressed(bool isPressed);  // makes the button transparent while it is pressed

    engine::RefPtr<engine::Button> _button;
    int _restingOpacity;
    float _restingY;
    engine::Color _restingColor;
    float _releaseInterval = 0.5f;
    bool _ignoresHastyTaps = false;  // set by ignoreHastyTaps()
    std::string _sound;
    std::array<std::function<void()>, 4> _callbacks;  // the callback for each phase of a touch
};
