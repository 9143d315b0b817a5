#pragma once
#include "Module/UI/ButtonWick.h"
#include <map>

// A mix-in that owns the ButtonWicks of a layout. Each button is identified by its path there, such as "//btn_close".
class ButtonWickAdapter {
public:
    virtual ~ButtonWickAdapter() = default;
    virtual engine::Node* getCsb() const = 0;  // the root of the layout

    // `tapped` can also be set later, with registerBtnFuncEnded(). Adding a button twice is an error, since the earlier
    // `tapped` is lost.
    ButtonWick* addButton(const std::string& path, std::function<void()> tapped = {});
    void registerBtnFuncEnded(const std::string& path, std::function<void()> tapped);

    ButtonWick* getButtonWick(const std::string& path) const;  // null unless it was added with exactly this path
    engine::Button* getButton(const std::string& path) const;
    void lockButtons();
    // Removes all callbacks. A touched button still looks pressed and plays its sound.
    void clearBtnFunc();

private:
    std::map<std::string, engine::RefPtr<ButtonWick>> _buttons;
};
