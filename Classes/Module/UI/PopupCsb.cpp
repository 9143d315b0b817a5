#include "Module/UI/PopupCsb.h"

PopupCsb::PopupCsb(std::string mainActionButton, std::string closeButton, std::string file)
    : BaseCsb(std::move(file)), _mainActionButton(std::move(mainActionButton)), _closeButton(std::move(closeButton)) {}

void PopupCsb::playAnimation(const std::string& name, bool loop, Ended ended) {
    const bool isAppearing = name == "show";
    BaseCsb::playAnimation(name, loop, [this, isAppearing, ended = std::move(ended)] {
        if (isAppearing) addBtnEvent();
        if (ended) ended();
    });
}

// Connects the popup's buttons. Not every popup has both: a name can be empty.
void PopupCsb::addBtnEvent() {
    if (!_mainActionButton.empty()) {
        auto* button = addButton("//" + _mainActionButton, [this] { engine::notify(onMainAction); });
        button->ignoreHastyTaps();
    }
    if (_closeButton.empty()) return;
    addButton("//" + _closeButton, [this] {
        // After each tap, all buttons pause for a moment. Ends this pause: those behind the popup may be used at once.
        ButtonWick::initBtn();
        engine::notify(onClose);
    });
}
