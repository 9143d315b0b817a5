#pragma once
#include "Module/UI/BaseCsb.h"

// The bar at the top of a screen that comes down and goes up again, with one button for the screen's main action and
// one to close it. It answers once "show" has ended; its owner removes it.
class PopupCsb : public BaseCsb {
public:
    enum Key { MainAction = 0, Close = 1 };

    // The buttons' names in the layout; either may be empty.
    PopupCsb(std::string mainActionButton, std::string closeButton, std::string file = "common_header.csb");
    void playAnimation(const std::string& name, bool loop = false, Ended ended = {}) override;

    std::function<void()> onMainAction, onClose;

protected:
    virtual void addBtnEvent();

private:
    std::string _mainActionButton, _closeButton;
};
