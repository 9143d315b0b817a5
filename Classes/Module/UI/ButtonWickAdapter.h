#pragma once
#include "Module/UI/ButtonWick.h"
#include <map>

// A mix-in that owns the ButtonWicks of a layout, each under a key that the screen chooses.
template <class Key> class ButtonWickAdapter {
public:
    virtual ~ButtonWickAdapter() = default;

    // `tapped` is optional and can be set later with registerBtnFuncEnded(). A key that is in use gets the new button.
    ButtonWick* addButton(const Key& key, engine::Node* root, const std::string& path,
                          std::function<void()> tapped = {}) {
        auto& button = _buttons[key] = engine::make<ButtonWick>(root, path);
        button->attachCallafunc(engine::TouchPhase::Ended, std::move(tapped));
        return button;
    }
    void registerBtnFuncEnded(const Key& key, std::function<void()> tapped) {
        if (ButtonWick* button = getButtonWick(key))
            button->attachCallafunc(engine::TouchPhase::Ended, std::move(tapped));
    }

    bool hasButton(const Key& key) const { return _buttons.contains(key); }
    ButtonWick* getButtonWick(const Key& key) const {
        auto found = _buttons.find(key);
        return found == _buttons.end() ? nullptr : found->second.get();
    }
    engine::Button* getButton(const Key& key) const {
        ButtonWick* button = getButtonWick(key);
        return button ? button->getButton() : nullptr;
    }
    // Removes all callbacks. The buttons still look pressed and play their sound.
    void clearBtnFunc() {
        for (auto& [key, button] : _buttons) button->clearCallbacks();
    }

private:
    std::map<Key, engine::RefPtr<ButtonWick>> _buttons;
};
