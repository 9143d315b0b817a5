#pragma once
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

class DebugListItem : public engine::Panel {
public:
    using Value = std::function<std::string()>;

    DebugListItem(float width, std::string title, Value value)
        : _width(width), _title(std::move(title)), _value(value) {}
    bool init() override;

    void refresh();
    void setValue(const std::string& value);  // refresh() then keeps this text
    DebugListItem* setTextColor(engine::Color color);
    void onTap(std::function<void()> action);
    void addPlusMinus(std::function<void(int direction)> action);  // `direction`: 1 or -1

private:
    void arrange();

    float _width;
    std::string _title;
    Value _value;
    engine::Text* _label = nullptr;
    float _textWidth = 0, _minHeight = 100;
};
