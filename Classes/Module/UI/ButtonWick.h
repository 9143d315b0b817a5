#pragma once
#include "engine/ui/Button.h"
#include <array>

// Gives a layout's button the behaviour common to all of the game's buttons: a pressed look, a sound, and a callback
// for each touch phase. After a tap, all buttons ignore taps for a moment, so that two quick taps never start two
// things. initBtn() ends this pause early, when a popup closes.
class ButtonWick : public engine::Ref {
public:
    using Phase = engine::TouchPhase;

    // `path` names a button below `root`. A missing button is logged and can never be tapped.
    ButtonWick(engine::Node* root, const std::string& path);

    engine::Button* getButton() const { return _button; }
    void attachCallafunc(Phase phase, std::function<void()> callback);      // called in this phase of each touch
    void clearCallbacks() { _callbacks = {}; }                              // taps do nothing any more
    void setPushSE(const std::string& sound);                               // the sound of a tap; "": none
    void setReleaseInterval(float seconds) { _releaseInterval = seconds; }  // the pause of all buttons after a tap

    // `showsLockedPicture` also shows the layout's picture of the locked button.
    void lock(bool showsLockedPicture = false);  // ignores taps, and greys the button out
    void unlock();
    void setUnlocked(bool isUnlocked) { isUnlocked ? unlock() : lock(); }

    // Call this for a button that spends or gives away something, or cannot be undone. For two seconds after a popup
    // has opened or closed, a series of quick taps may be meant for something else.
    void setDeliberate() { _isDeliberate = true; }  // ignores quick taps after a popup has changed
    static void onPopupChanged();                   // call when a popup opens or closes

    static void initBtn();  // all buttons work again at once, although one was just tapped

private:
    void pushBtn(Phase phase);         // called for each phase of a touch
    bool ignoresTap() const;           // whether the tap that ends now does not count
    void showPressed(bool isPressed);  // makes the button transparent while it is pressed

    engine::RefPtr<engine::Button> _button;
    int _restingOpacity;
    float _restingY;
    engine::Color _restingColor;
    float _releaseInterval = 0.5f;
    bool _isDeliberate = false;
    std::string _sound;
    std::array<std::function<void()>, 4> _callbacks;  // by phase
};
