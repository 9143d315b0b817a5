#include "Module/UI/ButtonWickAdapter.h"

using namespace engine;

ButtonWick* ButtonWickAdapter::addButton(Key key, Node* root, const std::string& path, std::function<void()> tapped) {
    auto& button = _buttons[key] = make<ButtonWick>(root, path);
    button->attachCallafunc(TouchPhase::Ended, std::move(tapped));
    return button;
}

void ButtonWickAdapter::registerBtnFuncEnded(Key key, std::function<void()> tapped) {
    if (ButtonWick* button = getButtonWick(key)) button->attachCallafunc(TouchPhase::Ended, std::move(tapped));
}

ButtonWick* ButtonWickAdapter::getButtonWick(Key key) const {
    auto found = _buttons.find(key);
    return found == _buttons.end() ? nullptr : found->second.get();
}

Button* ButtonWickAdapter::getButton(Key key) const {
    ButtonWick* button = getButtonWick(key);
    return button ? button->getButton() : nullptr;
}

void ButtonWickAdapter::clearBtnFunc() {
    for (auto& [key, button] : _buttons) button->clearCallbacks();
}
