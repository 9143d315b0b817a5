#pragma once
#include "Module/UI/ButtonWick.h"
#include <map>

// A mix-in that owns the ButtonWicks of a layout. Each is called by its path there, such as "//btn_close".
class ButtonWickAdapter {
public:
    virtual ~ButtonWickAdapter() = default;
    virtual engine::Node* getCsb() const = 0;  // the root of the layout

    // `tapped` is optional and can be set later with registerBtnFuncEnded(). To add a button twice is an error, since
    // only the later `tapped` is called.
    ButtonWick* addButton(const std::string& path, std::function<void()> tapped = {});
    void registerBtnFuncEnded(const std::string& path, std::function<void()> tapped);

    ButtonWick* getButtonWick(const std::string& path) const;  // null unless it was added by this very path
    engine::Button* getButton(const std::string& path) const;
    void lockButtons();
    // Removes all callbacks. The buttons still look pressed and play their sound.
    void clearBtnFunc();

private:
    std::map<std::string, engine::RefPtr<ButtonWick>> _buttons;
};
