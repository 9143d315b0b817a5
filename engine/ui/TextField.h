#pragma once
#include "engine/ui/Panel.h"
#include "engine/ui/Text.h"

namespace engine {

// The return key, or a touch elsewhere, ends the editing. Long texts are wrapped only if the field is high enough for
// three lines.
class TextField : public Panel {
public:
    // With Url, the field accepts only ASCII characters without spaces. Use it for ids and codes: otherwise phones add
    // a space after each word, which the player does not see.
    enum class Keyboard { Any, Url };

    TextField();
    ~TextField() override;
    const std::string& text() const { return _text; }
    void setText(const std::string& text);  // does not call onChanged
    void setPlaceholder(const std::string& text, Color color);
    void setFont(const std::string& font);
    void setFontSize(float size);
    void setTextColor(Color color);
    // The limit for text(); 0: no limit. While the player types, the field also shows the letters beyond the limit.
    void setMaxLength(int characters) { _maxLength = characters; }
    void setKeyboard(Keyboard keyboard) { _keyboard = keyboard; }
    bool isEditing() const;
    void beginEditing();
    void endEditingSilently();  // does not call onEditingEnded

    std::function<void(TextField*)> onEditingBegan;
    std::function<void(TextField*)> onChanged;
    std::function<void(TextField*)> onEditingEnded;

    // These functions change the field that is being edited, if there is one. The window calls them, and so do tests.
    static void type(const std::string& text);     // adds the text at the end
    static void compose(const std::string& text);  // shows the unfinished text of an input method, such as for Japanese
    static void backspace();
    static void finishEditing();
    static void finishEditingIfTouchedElsewhere(Vec2 world);  // called for each new touch

    void setSize(Size size) override;
    void onExit() override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

private:
    void add(const std::string& typed);
    void setEditedText(const std::string& typed);
    bool wraps() const;
    void updateLabel();
    void placeText(float lastLineWidth);
    void placeCaret(Vec2 textEnd);
    void underlineProvisionalText(const std::string& provisional, float lastLineWidth);

    std::string _text, _placeholder;
    Color _textColor, _placeholderColor;
    int _maxLength = 0;
    Keyboard _keyboard = Keyboard::Any;
    RefPtr<Text> _label;
    RefPtr<Panel> _caret, _underline;
};

}  // namespace engine
