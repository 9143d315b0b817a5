#include "engine/ui/TextField.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <SDL.h>
#include <algorithm>

namespace engine {

namespace {

// The field that the player is editing, and the letters in it that do not belong to its text().
struct Editing {
    TextField* field = nullptr;  // null while no field is being edited
    // The letters that were typed beyond the length limit. When a phone's keyboard replaces a word, it first deletes
    // all letters of the word. If the field had forgotten the surplus letters, the keyboard would delete too many
    // others.
    std::string surplus;
    std::string composed;  // the unfinished text of an input method, such as one for Japanese
};
Editing editing;

constexpr float border = 4, caretWidth = 2;

bool isVisibleAscii(char byte) { return byte > ' ' && byte <= '~'; }
bool startsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

float widthOf(const std::string& line, TextStyle style) {
    style.area = {};
    return layOut(line, style).size.width;
}

// Call setCaretArea() before this function: a phone moves the screen so that its keyboard does not cover that area.
void showKeyboard() {
    // Starting again would discard the unfinished text.
    const bool isComposing = SDL_IsTextInputActive() && !editing.composed.empty();
    if (SDL_WasInit(SDL_INIT_VIDEO) && !isComposing) SDL_StartTextInput();
}

void hideKeyboard() {
    // In tests without graphics, SDL has not been started.
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}

}  // namespace

// The label shows the text, and the underline is below the part of the text that the player has not finished yet.
TextField::TextField() : _label(make<Text>()), _caret(make<Panel>()), _underline(make<Panel>()) {
    setAnchor({0.5f, 0.5f});
    setTouchEnabled(true);
    setClipping(true);  // hides the part of a long text that does not fit into the field
    setCascading(true);
    _label->setAnchor({0, 1});     // the upper left corner
    _caret->setAnchor({0, 0.5f});  // the middle of the left side
    addChild(_label);
    addChild(_caret);
    addChild(_underline);
    updateLabel();
}

TextField::~TextField() { endEditing(); }

void TextField::setText(const std::string& text) {
    _text = text;
    if (isEditing()) editing.surplus.clear();
    updateLabel();
}

void TextField::setPlaceholder(const std::string& text, Color color) {
    _placeholder = text;
    _placeholderColor = color;
    updateLabel();
}

void TextField::setFont(const std::string& font) {
    _label->setFont(font);
    updateLabel();
}

void TextField::setFontSize(float size) {
    _label->setFontSize(size);
    updateLabel();
}

void TextField::setTextColor(Color color) {
    _textColor = color;
    updateLabel();
}

void TextField::setSize(Size size) {
    Panel::setSize(size);
    updateLabel();
}

// Called after each change. Shows the text, or the placeholder if it is empty. During the editing, also shows the
// letters beyond the length limit, and the unfinished text of an input method, such as one for Japanese.
void TextField::updateLabel() {
    const std::string unfinished = isEditing() ? editing.surplus + editing.composed : "";
    const std::string shown = _text + unfinished;
    const bool isEmpty = shown.empty();
    _label->setText(isEmpty ? _placeholder : shown);
    _label->setTextColor(isEmpty ? _placeholderColor : _textColor);

    const float lineHeight = lineHeightOf(_label->style());
    constexpr float minLinesToWrap = 3;
    const bool wraps = size().height >= minLinesToWrap * lineHeight;
    constexpr float asLargeAsText = 0;
    const float lineWidth = wraps ? size().width - 2 * border - caretWidth : asLargeAsText;
    _label->setArea({lineWidth, asLargeAsText});
    Vec2 textEnd;  // the upper right corner of the last letter, counted from the upper left corner of the text
    if (!isEmpty) {
        const std::string lastLine = layOut(shown, _label->style()).lines.back();
        textEnd = {widthOf(lastLine, _label->style()), lineHeight - _label->size().height};
    }
    placeLabel(/*lastLineWidth=*/textEnd.x, wraps);
    placeCaret(textEnd, unfinished);
}

// Places the text in the field. A text that fits begins at the border. A text that is too wide or too high is moved
// until its end is at the opposite border, so that the player sees the last letters.
void TextField::placeLabel(float lastLineWidth, bool wraps) {
    const float leftIfTooWide = size().width - border - caretWidth - lastLineWidth;
    const float left = std::min(border, leftIfTooWide);
    const float topIfTooHigh = _label->size().height + border;
    const float topOfLines = std::max(size().height - border, topIfTooHigh);
    const float topOfSingleLine = (size().height + lineHeightOf(_label->style())) / 2;  // in the middle of the field
    _label->setPosition({left, wraps ? topOfLines : topOfSingleLine});
}

// Places the caret behind the text, and the underline below the text's unfinished part. `textEnd` is the upper right
// corner of the last letter, counted from the upper left corner of the text.
void TextField::placeCaret(Vec2 textEnd, const std::string& unfinished) {
    const float halfLine = lineHeightOf(_label->style()) / 2;  // setPosition() places the caret's middle
    _caret->setPosition(_label->position() + textEnd - Vec2{0, halfLine});
    _caret->setSize({caretWidth, _label->style().size});
    _caret->setBackground(_textColor);
    _caret->setVisible(isEditing());
    _underline->setVisible(isEditing() && !unfinished.empty());
    if (!isEditing()) return;

    // The unfinished text may have begun in an earlier line. Only its part in the last line is underlined.
    const float underlineWidth = std::min(textEnd.x, widthOf(unfinished, _label->style()));
    _underline->setPosition(_caret->position() - Vec2{underlineWidth, halfLine});
    _underline->setSize({underlineWidth, caretWidth});
    _underline->setBackground(_textColor);
    setCaretArea(_caret->toWorld().apply(Rect{0, 0, caretWidth, _caret->size().height}));
}

// ---- Editing ----

bool TextField::isEditing() const { return editing.field == this; }

// Shows the keyboard and a blinking caret.
void TextField::beginEditing() {
    if (isEditing()) {
        showKeyboard();  // the player may have closed the keyboard
        return;
    }
    pressReturn();  // ends the editing of another field, if there is one
    editing.field = this;
    updateLabel();
    showKeyboard();
    auto hideCaret = call([this] { _caret->setVisible(false); });
    auto showCaret = call([this] { _caret->setVisible(true); });
    constexpr float blinkSeconds = 0.5f;
    _caret->run(repeatForever(sequence({delay(blinkSeconds), hideCaret, delay(blinkSeconds), showCaret})));
    notify(onEditingBegan, this);
}

// Hides the keyboard and the caret.
void TextField::endEditing() {
    if (!isEditing()) return;
    editing = {};  // also discards the letters that do not belong to text()
    hideKeyboard();
    _caret->stopAllActions();  // stops the blinking
    updateLabel();             // also hides the caret
}

// Called when the player has typed or deleted something. The letters beyond the length limit become the surplus: the
// field shows them until the editing ends, but they do not belong to its text.
void TextField::changeText(const std::string& text) {
    const bool isLimited = _maxLength > 0;
    const std::size_t end = isLimited ? bytesOfLetters(text, _maxLength) : text.size();
    const std::string textBefore = _text;
    _text = text.substr(0, end);
    editing.surplus = text.substr(end);
    updateLabel();
    if (_text != textBefore) notify(onChanged, this);
}

// Called when the player has typed something: adds it at the end of the field that is being edited. A line break ends
// the editing.
void TextField::type(const std::string& text) {
    RefPtr<TextField> field = editing.field;
    if (!field) return;
    editing.composed.clear();  // the typed text replaces the unfinished text
    const std::size_t lineEnd = text.find('\n');
    std::string newText = field->_text + editing.surplus;  // with the letters that were typed beyond the length limit
    for (char byte : text.substr(0, lineEnd)) {
        // With Keyboard::Url, the field is for an id or a code, which has neither spaces nor Japanese letters.
        const bool isAllowed = field->_keyboard != Keyboard::Url || isVisibleAscii(byte);
        if (isAllowed) newText += byte;
    }
    field->changeText(newText);
    if (lineEnd != text.npos) pressReturn();
}

void TextField::compose(const std::string& text) {
    if (!editing.field || text == editing.composed) return;
    editing.composed = text;
    editing.field->updateLabel();
}

// Deletes the last character that was typed. Until the editing ends, the field also shows the letters beyond its length
// limit, the surplus. So the surplus is deleted first.
void TextField::backspace() {
    RefPtr<TextField> field = editing.field;
    if (!field || field->_text.empty()) return;
    std::string shown = field->_text + editing.surplus;
    // A character may have several bytes: deletes its later bytes, and then its first byte.
    while (shown.size() > 1 && !startsCharacter(shown.back())) shown.pop_back();
    shown.pop_back();
    field->changeText(shown);
}

// Called for the return key, and when the player touches the screen outside of the field, or begins to edit another
// field. Ends the editing, and calls onEditingEnded.
void TextField::pressReturn() {
    RefPtr<TextField> field = editing.field;
    if (!field) return;
    // The player sees the unfinished text of an input method in the field already, and expects to keep it.
    const std::string unfinished = editing.composed;
    type(unfinished);
    field->endEditing();
    notify(field->onEditingEnded, field);
}

void TextField::endEditingOutside(Vec2 world) {
    if (editing.field && !editing.field->contains(world)) pressReturn();
}

void TextField::handleTouch(Touch& touch, TouchPhase phase) {
    if (phase == TouchPhase::Ended) beginEditing();
    Panel::handleTouch(touch, phase);
}

void TextField::onExit() {
    endEditing();
    Panel::onExit();
}

}  // namespace engine
