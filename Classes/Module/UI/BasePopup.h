#pragma once
#include "Module/UI/BaseCsb.h"

// show() plays the layout's animation "in" and then loops "wait"; hide() plays "out". The buttons work only in between.
// A subclass connects them in addBtnEvent().
class BasePopup : public BaseCsb {
public:
    using BaseCsb::BaseCsb;
    virtual void show(std::function<void()> shown = {});   // calls `shown` after the animation "in"
    virtual void hide(std::function<void()> hidden = {});  // after "out", calls `hidden`, and removes the popup
    bool isClosing() const { return isIgnoringTouches(); }

protected:
    virtual void addBtnEvent() {}
};

// Removes the popup when its opener leaves the scene. So the callbacks of the popup's buttons may use the opener; those
// of requests and timers need whileAlive(). Only logs a warning if the opener is closing, or has the same popup open.
void openPopup(engine::Node* opener, BasePopup* popup, int z = engine::topmost);
