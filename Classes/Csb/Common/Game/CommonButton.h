#pragma once
#include "Module/UI/BaseCsb.h"

// The base of the buttons that many screens share. Each button loads a small layout of its own, unless the screen's
// layout already contains the button. The screen decides what a tap does.
class CommonButton : public BaseCsb {
public:
    bool init() override;
    std::function<void()> onTap;
    virtual void hide();  // makes the button disappear, and ignore taps

protected:
    // `layoutNode`: the button in the screen's layout. If it is null, `layoutFile` is loaded.
    CommonButton(std::string layoutFile, std::string buttonName, engine::Node* layoutNode);
    virtual void tapped();  // calls onTap; called for each tap on the button

private:
    std::string _buttonName;
};
