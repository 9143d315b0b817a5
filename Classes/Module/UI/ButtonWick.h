#pragma once
#include "engine/ui/Button.h"
#include <array>

// Gives a layout's button what all buttons of the game have: a pressed look, a sound, and callbacks. After a tap, all
// buttons ignore taps for a moment, so that two quick taps never start two things.
class ButtonWick : public engine::Ref {
public:
    using Phase = engine::TouchPhase;

    // `path`: below `root`. If there is no such button, logs that, and does nothing from then on.
    ButtonWick(engine::Node* root, const std::string& path);

    engine::Button* getButton() const { return _button; }
    void attachCallafunc(Phase phase, std::function<void()> callback);
    void clearCallbacks() { _callbacks = {}; }
    void setPushSE(const std::string& sound);                               // "": no sound
    void setReleaseInterval(float seconds) { _releaseInterval = seconds; }  // how long a tap pauses all buttons

    // `showsLockedPicture`: the layout has a picture for the locked button.
    void lock(bool showsLockedPicture = false);
    void unlock();
    void setUnlocked(bool isUnlocked) { isUnlocked ? unlock() : lock(); }

    // For a button that spends or gives away something, or cannot be undone: quick taps just after a popup has opened
    // or closed are probably meant for something else.
    void ignoreHastyTaps() { _ignoresHastyTaps = true; }
    // Called when a popup opens or closes: from now on, buttons with ignoreHastyTaps() ignore the rest of a series of
    // quick taps, for at most two seconds.
    static void guardAgainstHastyTaps();

    static void initBtn();  // ends the pause after a tap, for all buttons

private:
    void pushBtn(Phase phase);
    bool ignoresTap() const;  // too soon after a tap or a popup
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
    std::array<std::function<void()>, 4> _callbacks;  // one for each TouchPhase
};
