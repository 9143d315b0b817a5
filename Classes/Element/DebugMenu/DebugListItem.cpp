#include "Element/DebugMenu/DebugListItem.h"
#include "Element/DebugMenu/DebugMenu.h"

using namespace engine;

static constexpr float padding = 10;

static void setTapAction(Widget* widget, std::function<void()> action) {
    constexpr int pressedOpacity = 229, opaque = 255;
    widget->setTouchFunction([action](Widget* touched, TouchPhase phase) {
        const bool isPressed = phase == TouchPhase::Began || phase == TouchPhase::Moved;
        touched->setOpacity(isPressed ? pressedOpacity : opaque);
        if (phase == TouchPhase::Ended) notify(action);
    });
}

bool DebugListItem::init() {
    DebugMenu::paint(this, DebugMenu::ColorType::ListItem);
    setCascading(true);  // dims the text with the entry
    _label = make<Text>("", 28.f);
    _label->setName("label");
    addChild(_label);
    _textWidth = _width - 2 * padding;
    refresh();
    onTap({});  // sets no action, but lets the entry look pressed under a finger
    return true;
}

void DebugListItem::refresh() {
    _label->setText(_title + (_value ? _value() : ""));
    arrange();
}

void DebugListItem::setValue(const std::string& value) {
    _value = [value] { return value; };
    refresh();
}

DebugListItem* DebugListItem::setTextColor(Color color) {
    _label->setTextColor(color);
    return this;
}

void DebugListItem::onTap(std::function<void()> action) { setTapAction(this, std::move(action)); }

// A square button with `sign`, which is "+" or "-": it raises or lowers the number in an entry of the debug menu.
static Panel* createSignButton(const std::string& sign, float size) {
    auto* button = make<Panel>();
    button->setName(sign);  // arrange() finds the button by this name
    button->setSize({size, size});
    button->setAnchor({1, 1});
    DebugMenu::paint(button, DebugMenu::ColorType::ListItem);
    auto* text = make<Text>(sign, 48.f);
    text->setPosition({size / 2, size / 2});
    button->addChild(text);
    return button;
}

void DebugListItem::addPlusMinus(std::function<void(int direction)> action) {
    constexpr float size = 60;
    _minHeight = 135;  // room for both buttons
    _textWidth = _width - size - 3 * padding;
    for (int direction : {1, -1}) {
        Panel* button = createSignButton(direction > 0 ? "+" : "-", size);
        setTapAction(button, [action, direction] { action(direction); });
        addChild(button);
    }
    arrange();
}

// Makes the entry as high as its text needs. An entry for a number also has the buttons "+" and "-", which raise and
// lower it: they are in the upper right corner, one below the other.
void DebugListItem::arrange() {
    _label->setBoxSize({_textWidth, 0});  // 0: as high as the text
    float height = std::max(_minHeight, _label->size().height + 2 * padding);
    setSize({_width, height});
    _label->setPosition({padding + _textWidth / 2, height / 2});
    constexpr float buttonMargin = 5;
    Vec2 cornerOfButton{_width - buttonMargin, height - buttonMargin};  // the upper right one
    for (const char* sign : {"+", "-"}) {
        Node* button = child(sign);
        if (!button) return;  // this entry has no buttons
        button->setPosition(cornerOfButton);
        cornerOfButton.y -= button->size().height + padding;
    }
}
