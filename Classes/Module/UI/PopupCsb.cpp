#include "Module/UI/PopupCsb.h"

PopupCsb::PopupCsb(std::string mainActionButton, std::string closeButton, std::string file)
    : BaseCsb(std::move(file)), _mainActionButton(std::move(mainActionButton)), _closeButton(std::move(closeButton)) {}

// Plays an animation of the popup's layout. At the end of "show", with which the popup appears, its buttons begin to
// work.
void PopupCsb::playAnimation(const std::string& name, bool loop, Ended ended) {
    const bool isAppearing = name == "show";
    BaseCsb::playAnimation(name, loop, [this, isAppearing, ended = std::move(ended)] {
        if (isAppearing) addBtnEvent();
        if (ended) ended();
    });
}

// Connects the popup's buttons. An empty name means that the layout has no such button.
void PopupCsb::addBtnEvent() {
    if (!_mainActionButton.empty()) {
        auto* button = addButton("//" + _mainActionButton, [this] { engine::notify(onMainAction); });
        button->ignoreHastyTaps();
    }
    if (_closeButton.empty()) return;
    addButton("//" + _closeButton, [this] {
        ButtonWick::initBtn();  // else the buttons behind the popup would ignore taps for a moment, as after each tap
        engine::notify(onClose);
    });
}
