#include "Module/UI/ButtonWickAdapter.h"
#include "engine/base/Log.h"

using namespace engine;

ButtonWick* ButtonWickAdapter::addButton(const std::string& path, std::function<void()> tapped) {
    auto& button = _buttons[path];
    if (button) logError("The button %s was added twice: what it did before is lost", path.c_str());
    button = make<ButtonWick>(getCsb(), path);
    button->attachCallafunc(TouchPhase::Ended, std::move(tapped));
    return button;
}

void ButtonWickAdapter::registerBtnFuncEnded(const std::string& path, std::function<void()> tapped) {
    if (ButtonWick* button = getButtonWick(path))
        button->attachCallafunc(TouchPhase::Ended, std::move(tapped));
    else
        logError("Nothing was added as %s, so a tap there does nothing", path.c_str());
}

ButtonWick* ButtonWickAdapter::getButtonWick(const std::string& path) const {
    auto entry = _buttons.find(path);
    return entry == _buttons.end() ? nullptr : entry->second.get();
}

Button* ButtonWickAdapter::getButton(const std::string& path) const {
    ButtonWick* button = getButtonWick(path);
    return button ? button->getButton() : nullptr;
}

void ButtonWickAdapter::lockButtons() {
    for (auto& [path, button] : _buttons) button->lock();
}

void ButtonWickAdapter::clearBtnFunc() {
    for (auto& [path, button] : _buttons) button->clearCallbacks();
}
