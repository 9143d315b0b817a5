#pragma once
#include "Module/UI/ButtonWick.h"
#include <map>

// The buttons of a layout, by their paths in it, such as "//btn_close". The base of classes that show a layout.
class ButtonWickAdapter {
public:
    virtual ~ButtonWickAdapter() = default;
    virtual engine::Node* getCsb() const = 0;  // the layout's root

    // Add each button only once: a second call would replace `tapped`.
    ButtonWick* addButton(const std::string& path, std::function<void()> tapped = {});
    void registerBtnFuncEnded(const std::string& path, std::function<void()> tapped);  // changes what a tap does

    // Null unless the button was added.
    ButtonWick* getButtonWick(const std::string& path) const;
    engine::Button* getButton(const std::string& path) const;
    void lockButtons();
    void clearBtnFunc();  // from now on, taps do nothing, but the buttons still look pressed under a finger

private:
    std::map<std::string, engine::RefPtr<ButtonWick>> _buttons;
};
