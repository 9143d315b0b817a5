#pragma once
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

namespace engine {

// A text input of one line; a field tall enough for three lines or more wraps its text. A tap begins the editing; the
// return key, or a touch elsewhere, ends it.
class TextField : public Panel {
public:
    // Url accepts only ASCII without spaces. Use it for ids and codes: phones add a space after each word, which the
    // player would not see.
    enum class Keyboard { Any, Url };

    TextField();
    ~TextField() override;
    const std::string& text() const { return _text; }
    void setText(const std::string& text);
    void setPlaceholder(const std::string& text, Color color);
    void setFont(const std::string& font);
    void setFontSize(float size);
    void setTextColor(Color color);
    // 0: no limit. What is typed beyond it shows until the editing ends, but is no part of text().
    void setMaxLength(int characters) { _maxLength = characters; }
    void setKeyboard(Keyboard keyboard) { _keyboard = keyboard; }
    bool isEditing() const;
    void beginEditing();
    void endEditing();

    std::function<void(TextField*)> onBegan, onChanged, onReturn;  // onReturn: the player has finished the entry

    // Input from the keyboard, the driver and the tests. It goes to the field that is being edited.
    static void type(const std::string& text);
    static void compose(const std::string& text);  // shows the text that an input method is still composing
    static void backspace();
    static void pressReturn();
    // Called for every new touch, so that a touch elsewhere ends the editing.
    static void noticeTouch(Vec2 world);

    void setSize(Size size) override;
    void onExit() override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

private:
    void changeText(const std::string& text);
    void refresh();
    void placeCaret(Vec2 textEnd, const std::string& unfinished);

    std::string _text, _placeholder;
    Color _textColor, _placeholderColor;
    int _maxLength = 0;
    Keyboard _keyboard = Keyboard::Any;
    RefPtr<Text> _label;
    RefPtr<Panel> _caret, _underline;
};

}  // namespace engine
