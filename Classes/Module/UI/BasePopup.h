#pragma once
#include "Module/UI/BaseCsb.h"

// The base of nearly every popup. show() plays "in" and then loops "wait"; hide() plays "out". The buttons work only
// between the two; a subclass connects them in addBtnEvent().
class BasePopup : public BaseCsb {
public:
    using BaseCsb::BaseCsb;
    virtual void show(std::function<void()> shown = {});
    // Plays "out", calls `hidden` and removes the popup from its parent. A second call does nothing.
    virtual void hide(std::function<void()> hidden = {});

protected:
    virtual void addBtnEvent() {}
};

// Shows a popup in the opener's scene and removes it when the opener leaves. So the callbacks of the popup's buttons
// may use the opener without a guard; those of requests and timers need whileAlive(). When the opener is leaving, or
// has the same kind of popup open already, this only logs a warning.
void openPopup(engine::Node* opener, BasePopup* popup, int z = engine::topmost);
