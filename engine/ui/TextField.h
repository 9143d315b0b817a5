#pragma once
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

namespace engine {

// One line that the player types. A tap begins the editing; return, or a tap elsewhere, ends it.
class TextField : public Panel {
public:
    TextField();
    bool init() override;
    std::string text() const { return _text; }
    void setText(const std::string& text);
    void setPlaceholder(const std::string& text, Color color);
    void setTextStyle(const std::string& font, float size, Color color);
    void setMaxLength(int characters) { _maxLength = characters; }  // 0: no limit
    bool isEditing() const { return _editing; }
    void beginEditing();
    void endEditing();

    std::function<void(TextField*)> onBegan, onChanged, onReturn, onEnded;

    // What the keyboard, the driver and the tests type goes to the field that is being edited.
    static void type(const std::string& text);
    static void backspace();
    static void pressReturn();

private:
    std::string _text, _placeholder;
    Color _textColor, _placeholderColor;
    int _maxLength = 0;
    bool _editing = false;
    RefPtr<Text> _label;
};

}  // namespace engine
