#pragma once
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

// An entry of the debug menu: a title and a value. The value is read again whenever something on the page is tapped.
class DebugListItem : public engine::Panel {
public:
    using Value = std::function<std::string()>;

    DebugListItem(float width, std::string title, Value value)
        : _width(width), _title(std::move(title)), _value(value) {}
    bool init() override;

    void refresh();                           // reads the value again
    void setValue(const std::string& value);  // shows this value from now on
    DebugListItem* setTextColor(engine::Color color);
    void onTap(std::function<void()> action);  // calls `action` at each tap
    // Adds the buttons "+" and "-" at the right edge. They call `action` with 1 and with -1.
    void addPlusMinus(std::function<void(int direction)> action);  // 1 for "+", -1 for "-"

private:
    void arrange();  // adapts the height to the text

    float _width;
    std::string _title;
    Value _value;
    engine::Text* _label = nullptr;
    float _textWidth = 0, _minHeight = 100;
};
