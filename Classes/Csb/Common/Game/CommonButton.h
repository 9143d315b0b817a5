#pragma once
#include "Module/UI/BaseCsb.h"

class CommonButton : public BaseCsb {
public:
    bool init() override;
    std::function<void()> onTap;
    virtual void hide();  // also makes the button ignore taps

protected:
    // `layoutNode`: the button in the screen's layout; null loads `layoutFile`.
    CommonButton(std::string layoutFile, std::string buttonName, engine::Node* layoutNode);
    virtual void tapped();

private:
    std::string _buttonName;
};
