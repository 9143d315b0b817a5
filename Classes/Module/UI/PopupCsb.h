#pragma once
#include "Module/UI/BaseCsb.h"

// The buttons work when the animation "show" has ended. The owner has to remove the popup.
class PopupCsb : public BaseCsb {
public:
    // "": there is no such button.
    PopupCsb(std::string mainActionButton, std::string closeButton, std::string file = "common_header.csb");
    using BaseCsb::playAnimation;
    void playAnimation(const std::string& name, bool loop = false, Ended ended = {}) override;

    std::function<void()> onMainAction, onClose;

protected:
    virtual void addBtnEvent();

private:
    std::string _mainActionButton, _closeButton;
};
