#pragma once
#include "Module/UI/BaseCsb.h"

// The base of the buttons that many screens share. Each has a small layout, which it loads itself or takes over from a
// screen that already contains it. The screen decides what a tap does.
class CommonButton : public BaseCsb {
public:
    bool init() override;
    std::function<void()> onTap;
    virtual void hide();  // ignores taps at once and animates out; its owner may remove it

protected:
    CommonButton(std::string file, std::string button, engine::Node* drawn);
    virtual void tapped();

private:
    std::string _button;
};
