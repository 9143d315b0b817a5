#pragma once
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

// An entry on a page of the developer's menu, with a title and a value. After each tap on the page, all of its entries
// read their values again.
class DebugListItem : public engine::Panel {
public:
    using Value = std::function<std::string()>;

    DebugListItem(float width, std::string title, Value value)
        : _width(width), _title(std::move(title)), _value(value) {}
    bool init() override;

    void refresh();                           // reads the value again, and shows it
    void setValue(const std::string& value);  // shows this text from now on, instead of reading the value again
    DebugListItem* setTextColor(engine::Color color);  // changes the colour, and returns this entry
    void onTap(std::function<void()> action);
    // `direction` is 1 after a tap on "+", and -1 after a tap on "-".
    void addPlusMinus(std::function<void(int direction)> action);  // adds the buttons "+" and "-"

private:
    void arrange();  // makes the entry as high as its text

    float _width;
    std::string _title;
    Value _value;
    engine::Text* _label = nullptr;
    float _textWidth = 0, _minHeight = 100;
};
