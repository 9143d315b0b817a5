#pragma once
#include "Module/UI/ButtonWick.h"
#include <concepts>
#include <map>

template <class Value>
concept NumberOrEnumerator = std::integral<Value> || std::is_enum_v<Value>;

// A mix-in that owns the ButtonWicks of a layout. The screen chooses a key for each: a number, or an enumerator.
class ButtonWickAdapter {
public:
    class Key {
    public:
        template <NumberOrEnumerator Value> Key(Value value) : _number(static_cast<int>(value)) {}
        auto operator<=>(const Key&) const = default;

    private:
        int _number;
    };

    virtual ~ButtonWickAdapter() = default;

    // `tapped` is optional and can be set later with registerBtnFuncEnded(). A key that is in use gets the new button.
    ButtonWick* addButton(Key key, engine::Node* root, const std::string& path, std::function<void()> tapped = {});
    void registerBtnFuncEnded(Key key, std::function<void()> tapped);

    bool hasButton(Key key) const { return _buttons.contains(key); }
    ButtonWick* getButtonWick(Key key) const;  // null when there is none
    engine::Button* getButton(Key key) const;
    // Removes all callbacks. The buttons still look pressed and play their sound.
    void clearBtnFunc();

private:
    std::map<Key, engine::RefPtr<ButtonWick>> _buttons;
};
