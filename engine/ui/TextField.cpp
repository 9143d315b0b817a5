#include "engine/ui/TextField.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <SDL.h>
#include <algorithm>

namespace engine {

namespace {

// The field that the player is editing, and the letters in it that do not belong to its text().
struct Editing {
    TextField* field = nullptr;
    // All letters that were typed, also those beyond the length limit and those that the field refuses. When a phone's
    // keyboard replaces a word, it first deletes all letters of the word. If the field had forgotten some, the keyboard
    // would delete letters before the word instead.
    std::string typed;
    std::string surplus;   // the letters beyond the length limit
    std::string composed;  // the unfinished text of an input method, such as one for Japanese
};
Editing editing;

constexpr float border = 4, caretWidth = 2, underlineThickness = 2;

bool isVisibleAscii(char byte) { return byte > ' ' && byte <= '~'; }
bool startsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

float widthOf(const std::string& line, TextStyle style) {
    style.area = {};
    return layOut(line, style).size.width;
}

// Where the middle of the caret belongs, relative to the upper left corner of the text. y grows upwards.
Vec2 endOf(const std::string& text, const TextStyle& style) {
    const float lineHeight = lineHeightOf(style);
    const std::vector<std::string> lines = layOut(text, style).lines;
    const bool isEmpty = lines.empty();
    if (isEmpty) return {0, -lineHeight / 2};
    const auto linesAbove = static_cast<float>(lines.size() - 1);
    return {widthOf(lines.back(), style), -lineHeight * (linesAbove + 0.5f)};
}

// Where to begin a text that runs from `start` towards `end`. A text that is too long is moved back, so that its end
// remains visible. `length` is negative if the text runs downwards.
float scrolledStart(float length, float start, float end) {
    const bool fits = std::abs(length) <= std::abs(end - start);
    return fits ? start : end - length;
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

TextField::TextField() : _label(make<Text>()), _caret(make<Panel>()), _underline(make<Panel>()) {
    setAnchor({0.5f, 0.5f});
    setTouchEnabled(true);
    setClipping(true);
    setCascading(true);  // makes the text fade out together with the field
    _label->setAnchor({0, 1});
    _caret->setAnchor({0, 0.5f});
    addChild(_label);
    addChild(_caret);
    addChild(_underline);  // below letters that do not belong to the text yet, such as an unfinished Japanese word
    updateLabel();
}

TextField::~TextField() { endEditingSilently(); }

void TextField::setText(const std::string& text) {
    _text = text;
    if (isEditing()) {  // all fields share `editing`, as only one is edited at a time
        editing.typed = text;
        editing.surplus.clear();  // the letters beyond the length limit
    }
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

bool TextField::wraps() const {
    constexpr float minLines = 3;
    return size().height >= minLines * lineHeightOf(_label->style());
}

// Shows what the player has typed or, in an empty field, the placeholder. A text that is too long for the field is
// moved, so that the player sees its end.
void TextField::updateLabel() {
    // While the player types, the field also shows letters that do not belong to its text yet: those beyond the length
    // limit, and those of an unfinished Japanese word. They are underlined.
    const std::string provisional = isEditing() ? editing.surplus + editing.composed : "";
    const std::string shown = _text + provisional;
    _label->setText(shown.empty() ? _placeholder : shown);
    _label->setTextColor(shown.empty() ? _placeholderColor : _textColor);
    // A high field shows a long text in several lines. In others, the label has one line, as wide as the text.
    constexpr float asLargeAsText = 0;  // a special value of setBoxSize()
    const float lineWidth = wraps() ? size().width - 2 * border - caretWidth : asLargeAsText;
    _label->setBoxSize({lineWidth, asLargeAsText});

    const Vec2 textEnd = endOf(shown, _label->style());
    placeText(/*lastLineWidth=*/textEnd.x);
    placeCaret(textEnd);
    underlineProvisionalText(provisional, /*lastLineWidth=*/textEnd.x);
}

void TextField::placeText(float lastLineWidth) {
    const float right = size().width - border - caretWidth, top = size().height - border;
    const float textLeft = scrolledStart(lastLineWidth, /*start=*/border, /*end=*/right);
    float textTop = (size().height + lineHeightOf(_label->style())) / 2;  // a single line is in the middle of the field
    if (wraps()) textTop = scrolledStart(/*length=*/-_label->size().height, /*start=*/top, /*end=*/border);
    _label->setPosition({textLeft, textTop});
}

void TextField::placeCaret(Vec2 textEnd) {
    _caret->setPosition(_label->position() + textEnd);
    _caret->setSize({caretWidth, _label->style().size});
    _caret->setBackground(_textColor);
    _caret->setVisible(isEditing());
    if (isEditing()) setCaretArea(_caret->toWorld().apply(Rect{0, 0, caretWidth, _caret->size().height}));
}

// Underlines the last letters in the field if they do not belong to its text: those beyond the length limit, or of an
// unfinished Japanese word. If they begin in an earlier line, only their part in the last line is underlined.
void TextField::underlineProvisionalText(const std::string& provisional, float lastLineWidth) {
    const float width = std::min(lastLineWidth, widthOf(provisional, _label->style()));
    const float halfLine = lineHeightOf(_label->style()) / 2;
    // The underline's position is that of its left end. The caret is behind the letters, halfway up the line: from
    // there, it is `width` to the left, and half a line below.
    _underline->setPosition(_caret->position() - Vec2{width, halfLine});
    _underline->setSize({width, underlineThickness});
    _underline->setBackground(_textColor);
    _underline->setVisible(!provisional.empty());
}

// ---- Editing ----

bool TextField::isEditing() const { return editing.field == this; }

void TextField::beginEditing() {
    if (isEditing()) {
        showKeyboard();  // the player may have closed the keyboard
        return;
    }
    finishEditing();  // if the player was editing another field
    editing.field = this;
    editing.typed = _text;
    updateLabel();
    showKeyboard();
    auto hideCaret = call([this] { _caret->setVisible(false); });
    auto showCaret = call([this] { _caret->setVisible(true); });
    constexpr float blinkSeconds = 0.5f;
    _caret->run(repeatForever(sequence({delay(blinkSeconds), hideCaret, delay(blinkSeconds), showCaret})));
    notify(onEditingBegan, this);
}

void TextField::endEditingSilently() {
    if (!isEditing()) return;
    editing = {};  // also discards unfinished letters, and those beyond the length limit
    hideKeyboard();
    _caret->stopAllActions();
    updateLabel();  // also hides the caret
}

// Called when the player has typed or deleted something. `typed` is all that the keyboard has put into the field. The
// game only gets the first letters of it, up to the length limit (_text). The player also sees the others until the
// editing ends (`surplus`).
void TextField::setEditedText(const std::string& typed) {
    // Also keeps the letters that the game does not get. To replace a word, a phone's keyboard deletes it letter by
    // letter, and counts these, too. If they were gone already, it would delete letters before the word instead.
    editing.typed = typed;
    std::string text = typed;
    // With Keyboard::Url, the field is for an id or a code, which has neither spaces nor Japanese letters.
    if (_keyboard == Keyboard::Url) std::erase_if(text, [](char byte) { return !isVisibleAscii(byte); });
    const bool isLimited = _maxLength > 0;
    const std::size_t end = isLimited ? bytesOfLetters(text, _maxLength) : text.size();
    const std::string textBefore = _text;
    _text = text.substr(0, end);
    editing.surplus = text.substr(end);
    updateLabel();
    if (_text != textBefore) notify(onChanged, this);
}

void TextField::type(const std::string& text) {
    if (RefPtr<TextField> field = editing.field) field->add(text);
}

// Replaces the unfinished text of an input method.
void TextField::add(const std::string& typed) {
    editing.composed.clear();
    const std::size_t lineEnd = typed.find('\n');
    setEditedText(editing.typed + typed.substr(0, lineEnd));
    if (lineEnd != typed.npos) finishEditing();
}

void TextField::compose(const std::string& text) {
    if (!editing.field || text == editing.composed) return;
    editing.composed = text;
    editing.field->updateLabel();
}

// Deletes the last character that was typed. This may be one that text() does not return, since it is beyond the length
// limit, or the field refuses it.
void TextField::backspace() {
    RefPtr<TextField> field = editing.field;
    std::string typed = editing.typed;
    if (!field || typed.empty()) return;
    // A character may have several bytes.
    while (typed.size() > 1 && !startsCharacter(typed.back())) typed.pop_back();
    typed.pop_back();
    field->setEditedText(typed);
}

void TextField::finishEditing() {
    RefPtr<TextField> field = editing.field;
    if (!field) return;
    // Keeps the text that an input method is still composing, as the player already sees it in the field.
    const std::string unfinished = editing.composed;
    field->add(unfinished);
    field->endEditingSilently();
    notify(field->onEditingEnded, field);
}

void TextField::finishEditingIfTouchedElsewhere(Vec2 world) {
    if (editing.field && !editing.field->contains(world)) finishEditing();
}

void TextField::handleTouch(Touch& touch, TouchPhase phase) {
    if (phase == TouchPhase::Ended) beginEditing();
    Panel::handleTouch(touch, phase);
}

void TextField::onExit() {
    endEditingSilently();
    Panel::onExit();
}

}  // namespace engine
