#pragma once
#include "Module/UI/BaseCsb.h"

// The buttons that many screens share. Each has a small layout of its own, which it loads by itself or takes over from
// the screen that already holds it; the screen says what a tap does.
class CommonButton : public BaseCsb {
public:
    bool init() override;
    std::function<void()> onTap;
    void hide();  // deaf at once, it leaves; its owner may remove it

protected:
    CommonButton(std::string file, std::string button, engine::Node* drawn);
    virtual void tapped();

private:
    std::string _button;
};
