#pragma once
#include "Module/UI/BaseCsb.h"

// The base of the buttons that many screens share. Each has a small layout of its own, which it loads itself, unless
// the screen's layout already contains it. The screen decides what a tap does.
class CommonButton : public BaseCsb {
public:
    bool init() override;
    std::function<void()> onTap;  // says what a tap does
    virtual void hide();          // makes the button disappear, and ignore taps

protected:
    CommonButton(std::string layoutFile, std::string buttonName, engine::Node* layoutNode);
    virtual void tapped();  // called for each tap on the button; calls onTap

private:
    std::string _buttonName;
};
