#pragma once
#include "Module/UI/BaseCsb.h"

// The bar that slides in at the top of a screen. One of its buttons is for the screen's main action, the other button
// closes the screen. The buttons work when the animation "show" has ended. The bar's owner has to remove it.
class PopupCsb : public BaseCsb {
public:
    // The names of the buttons in the layout. "" means that there is no such button.
    PopupCsb(std::string mainActionButton, std::string closeButton, std::string file = "common_header.csb");
    using BaseCsb::playAnimation;
    void playAnimation(const std::string& name, bool loop = false, Ended ended = {}) override;

    std::function<void()> onMainAction, onClose;

protected:
    virtual void addBtnEvent();  // makes the buttons work

private:
    std::string _mainActionButton, _closeButton;
};
