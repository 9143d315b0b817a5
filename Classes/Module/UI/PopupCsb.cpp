#include "Module/UI/PopupCsb.h"

PopupCsb::PopupCsb(std::string mainActionButton, std::string closeButton, std::string file)
    : BaseCsb(std::move(file)), _mainActionButton(std::move(mainActionButton)), _closeButton(std::move(closeButton)) {}

// Plays an animation of this bar at the top of the screen. With the animation "show", the bar slides in, and after it
// the buttons work.
void PopupCsb::playAnimation(const std::string& name, bool loop, Ended ended) {
    if (name != "show") {
        BaseCsb::playAnimation(name, loop, std::move(ended));
        return;
    }
    BaseCsb::playAnimation(name, loop, [this, ended = std::move(ended)] {
        addBtnEvent();
        if (ended) ended();
    });
}

// Makes the bar's buttons work: one is for the main action of the screen, the other closes the screen. Either may be
// missing.
void PopupCsb::addBtnEvent() {
    if (!_mainActionButton.empty()) {
        auto* button = addButton("//" + _mainActionButton, [this] { engine::notify(onMainAction); });
        button->ignoreHastyTaps();
    }
    if (_closeButton.empty()) return;
    addButton("//" + _closeButton, [this] {
        ButtonWick::initBtn();  // the buttons of the screen below work at once
        engine::notify(onClose);
    });
}
