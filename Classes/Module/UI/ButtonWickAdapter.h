#pragma once
#include "Module/UI/ButtonWick.h"
#include <map>

// The buttons of a layout. A class that shows a layout derives from this. Each button is identified by its path in the
// layout, such as "//btn_close".
class ButtonWickAdapter {
public:
    virtual ~ButtonWickAdapter() = default;
    virtual engine::Node* getCsb() const = 0;  // the root of the layout

    // Add each button only once: a second call would replace `tapped`.
    ButtonWick* addButton(const std::string& path, std::function<void()> tapped = {});
    void registerBtnFuncEnded(const std::string& path, std::function<void()> tapped);  // changes what a tap does

    ButtonWick* getButtonWick(const std::string& path) const;  // null unless the button was added
    engine::Button* getButton(const std::string& path) const;  // null unless the button was added
    void lockButtons();
    void clearBtnFunc();  // taps have no effect any more, but a touched button still looks pressed

private:
    std::map<std::string, engine::RefPtr<ButtonWick>> _buttons;
};
