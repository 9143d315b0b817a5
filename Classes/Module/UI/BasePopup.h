#pragma once
#include "Module/UI/BaseCsb.h"

// The life that nearly every popup of the game shares: it springs in, waits, and leaves. Its buttons answer only while
// it waits; a derived popup adds them in addBtnEvent().
class BasePopup : public BaseCsb {
public:
    using BaseCsb::BaseCsb;
    virtual void show(std::function<void()> shown = {});
    // Removes the popup from its parent when it has left. A popup leaves once: a second call does nothing.
    virtual void hide(std::function<void()> hidden = {});

protected:
    virtual void addBtnEvent() {}
};

// Shows a popup in the opener's scene, and takes it away when the opener leaves: its callbacks may use the opener
// without a guard. False, and nothing opens, when the opener is on its way out or has such a popup open already.
bool openPopup(engine::Node* opener, BasePopup* popup, int z = engine::topmost);
