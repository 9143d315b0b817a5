#pragma once
#include "Module/UI/ButtonWick.h"
#include <map>

// The buttons of a layout. A class that shows a layout derives from this. Each button is identified by its path in the
// layout, such as "//btn_close".
class ButtonWickAdapter {
public:
    virtual ~ButtonWickAdapter() = default;
    virtual engine::Node* getCsb() const = 0;  // the root of the layout

    // Makes a button of the layout work. Add each button once: a second call would replace the first one's `tapped`.
    ButtonWick* addButton(const std::string& path, std::function<void()> tapped = {});
    void registerBtnFuncEnded(const std::string& path, std::function<void()> tapped);  // changes what a tap does

    ButtonWick* getButtonWick(const std::string& path) const;  // null unless it was added with exactly this path
    engine::Button* getButton(const std::string& path) const;  // null unless it was added
    void lockButtons();                                        // greys all buttons out, and ignores taps
    void clearBtnFunc();  // touched buttons still look pressed, but do nothing any more

private:
    std::map<std::string, engine::RefPtr<ButtonWick>> _buttons;
};
