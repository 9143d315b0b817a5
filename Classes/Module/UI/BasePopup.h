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

// Shows a popup in the opener's scene and removes it when the opener leaves. So what a tap in it calls may use the
// opener without a guard; what a request or a timer calls needs whileAlive(). Nothing opens when the opener is leaving
// or has such a popup open already: the log tells so.
void openPopup(engine::Node* opener, BasePopup* popup, int z = engine::topmost);
