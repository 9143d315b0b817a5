#include "Module/UI/PopupCsb.h"

PopupCsb::PopupCsb(std::string mainActionButton, std::string closeButton, std::string file)
    : BaseCsb(std::move(file)), _mainActionButton(std::move(mainActionButton)), _closeButton(std::move(closeButton)) {}

// The buttons work when the bar has slid in, which is the animation "show".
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

// Makes the buttons work, once the bar has slid in.
void PopupCsb::addBtnEvent() {
    if (!_mainActionButton.empty())
        addButton("//" + _mainActionButton, [this] { engine::notify(onMainAction); })->setDeliberate();
    if (_closeButton.empty()) return;
    addButton("//" + _closeButton, [this] {
        ButtonWick::initBtn();  // the buttons of the screen below work at once
        engine::notify(onClose);
    });
}
