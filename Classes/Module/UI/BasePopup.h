#pragma once
#include "Module/UI/BaseCsb.h"

// The life that nearly every popup of the game shares: it springs in, waits, and leaves. Its buttons answer only while
// it waits; a derived popup adds them in addBtnEvent().
class BasePopup : public BaseCsb {
public:
    using BaseCsb::BaseCsb;
    virtual void show(std::function<void()> shown = {});
    // Removes the popup from its parent when it has left.
    virtual void hide(std::function<void()> hidden = {});

protected:
    virtual void addBtnEvent() {}
};
