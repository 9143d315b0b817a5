#pragma once
#include "Csb/Common/Game/CommonButton.h"

// A button whose label is a picture.
class CSBtn : public CommonButton {
public:
    CSBtn(std::string label, engine::Node* layoutNode)
        : CommonButton("btn.csb", "btn", layoutNode), _label(std::move(label)) {}
    bool init() override;
    void setBtnImage(const std::string& label);  // "" changes nothing

private:
    std::string _label;
};
