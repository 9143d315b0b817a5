#pragma once
#include "Csb/Common/Game/CommonButton.h"

// A button whose label is a picture.
class CSBtn : public CommonButton {
public:
    CSBtn(std::string label, engine::Node* drawn) : CommonButton("btn.csb", "btn", drawn), _label(std::move(label)) {}
    bool init() override;
    void setBtnImage(const std::string& label);  // "" keeps the current label

private:
    std::string _label;
};
