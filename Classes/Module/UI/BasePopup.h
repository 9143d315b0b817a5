#pragma once
#include "Module/UI/BaseCsb.h"

// The base class of nearly every popup. show() plays the layout's animation "in" and then loops "wait". hide() plays
// "out". The buttons work only in between. A subclass connects them in addBtnEvent().
class BasePopup : public BaseCsb {
public:
    using BaseCsb::BaseCsb;
    virtual void show(std::function<void()> shown = {});  // calls `shown` after "in"
    // Does nothing if the popup is closing already.
    virtual void hide(std::function<void()> hidden = {});   // after "out", calls `hidden`, and removes the popup
    bool isClosing() const { return isIgnoringTouches(); }  // whether hide() was called

protected:
    virtual void addBtnEvent() {}
};

// Shows a popup, and removes it when its opener leaves the scene. So the callbacks of the popup's buttons may use the
// opener, but callbacks of requests and timers need whileAlive(). Only logs a warning if the opener is closing, or has
// the same popup open already.
void openPopup(engine::Node* opener, BasePopup* popup, int z = engine::topmost);
