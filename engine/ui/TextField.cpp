#include "engine/ui/TextField.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <SDL.h>
#include <algorithm>

namespace engine {

namespace {

TextField* editedField = nullptr;  // the one that is being edited; null: none
// What was typed beyond the length limit. It has to be kept: when a phone's keyboard replaces a word, it first deletes
// all letters that it has typed, these too.
std::string surplus;
std::string composed;  // the input method's unfinished text

constexpr float border = 4, caretWidth = 2;

bool isVisibleAscii(char byte) { return byte > ' ' && byte <= '~'; }
bool startsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

float widthOf(const std::string& line, TextStyle style) {
    style.area = {};
    return layOut(line, style).size.width;
}

// Call setCaretPlace() before: a phone scrolls that place out from under the keyboard.
void showKeyboard() {
    const bool isComposing = SDL_IsTextInputActive() && !composed.empty();  // then a new start would end it
    if (SDL_WasInit(SDL_INIT_VIDEO) && !isComposing) SDL_StartTextInput();
}

}  // namespace

TextField::TextField() : _label(make<Text>()), _caret(make<Panel>()), _underline(make<Panel>()) {
    setAnchor({0.5f, 0.5f});
    setTouchEnabled(true);
    setClipping(true);
    setCascading(true);
    _label->setAnchor({0, 1});
    _caret->setAnchor({0, 0.5f});
    addChild(_label);
    addChild(_caret);
    addChild(_underline);
    refresh();
}

TextField::~TextField() { endEditing(); }

void TextField::setText(const std::string& text) {
    _text = text;
    if (isEditing()) surplus.clear();
    refresh();
}

void TextField::setPlaceholder(const std::string& text, Color color) {
    _placeholder = text;
    _placeholderColor = color;
    refresh();
}

void TextField::setFont(const std::string& font) {
    _label->setFont(font);
    refresh();
}

void TextField::setFontSize(float size) {
    _label->setFontSize(size);
    refresh();
}

void TextField::setTextColor(Color color) {
    _textColor = color;
    refresh();
}

void TextField::setSize(Size size) {
    Panel::setSize(size);
    refresh();
}

// Shows the text, or the placeholder. A text that is too long is scrolled so that its end shows.
void TextField::refresh() {
    const std::string unfinished = isEditing() ? surplus + composed : "";
    const std::string shown = _text + unfinished;
    _label->setText(shown.empty() ? _placeholder : shown);
    _label->setTextColor(shown.empty() ? _placeholderColor : _textColor);

    const float lineHeight = lineHeightOf(_label->style());
    const bool wraps = size().height >= 3 * lineHeight;
    _label->setArea({wraps ? size().width - 2 * border - caretWidth : 0, 0});
    const float height = _label->size().height;
    Vec2 textEnd;  // the upper right corner of the last letter, from the upper left corner of the text
    if (!shown.empty()) {
        const std::string lastLine = layOut(shown, _label->style()).lines.back();
        textEnd = {widthOf(lastLine, _label->style()), lineHeight - height};
    }
    const float left = std::min(border, size().width - border - caretWidth - textEnd.x);
    const float top = wraps ? std::max(size().height - border, height + border) : (size().height + lineHeight) / 2;
    _label->setPosition({left, top});
    placeCaret(textEnd, unfinished);
}

// Places the caret behind the text, and a line under its unfinished part. `textEnd` is as in refresh().
void TextField::placeCaret(Vec2 textEnd, const std::string& unfinished) {
    const float halfLine = lineHeightOf(_label->style()) / 2;
    _caret->setPosition(_label->position() + textEnd - Vec2{0, halfLine});
    _caret->setSize({caretWidth, _label->style().size});
    _caret->setBackground(_textColor);
    _caret->setVisible(isEditing());
    _underline->setVisible(isEditing() && !unfinished.empty());
    if (!isEditing()) return;

    const float underlineWidth = std::min(textEnd.x, widthOf(unfinished, _label->style()));
    _underline->setPosition(_caret->position() - Vec2{underlineWidth, halfLine});
    _underline->setSize({underlineWidth, caretWidth});
    _underline->setBackground(_textColor);
    setCaretPlace(_caret->toWorld().apply(Rect{0, 0, caretWidth, _caret->size().height}));
}

// ---- Editing ----

bool TextField::isEditing() const { return editedField == this; }

void TextField::beginEditing() {
    if (isEditing()) {
        showKeyboard();  // the player may have closed it
        return;
    }
    pressReturn();  // ends the editing of another field
    editedField = this;
    refresh();
    showKeyboard();
    auto setCaretVisible = [this](bool visible) { return call([this, visible] { _caret->setVisible(visible); }); };
    _caret->run(
        repeatForever(sequence({delay(0.5f), setCaretVisible(false), delay(0.5f), setCaretVisible(true)})));  // blinks
    notify(onBegan, this);
}

void TextField::endEditing() {
    if (!isEditing()) return;
    editedField = nullptr;
    surplus.clear();
    composed.clear();
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
    _caret->stopAllActions();
    refresh();
}

// Sets the text as far as the length limit allows; the rest becomes the surplus.
void TextField::changeText(const std::string& text) {
    const std::size_t end = _maxLength > 0 ? endOfLetters(text, _maxLength) : text.size();
    const std::string before = _text;
    _text = text.substr(0, end);
    surplus = text.substr(end);
    refresh();
    if (_text != before) notify(onChanged, this);
}

void TextField::type(const std::string& text) {
    RefPtr<TextField> field = editedField;
    if (!field) return;
    composed.clear();
    const std::size_t lineEnd = text.find('\n');
    std::string newText = field->_text + surplus;
    for (char byte : text.substr(0, lineEnd)) {
        const bool isAllowed = field->_keyboard != Keyboard::Url || isVisibleAscii(byte);
        if (isAllowed) newText += byte;
    }
    field->changeText(newText);
    if (lineEnd != text.npos) pressReturn();
}

void TextField::compose(const std::string& text) {
    if (!editedField || text == composed) return;
    composed = text;
    editedField->refresh();
}

void TextField::backspace() {
    RefPtr<TextField> field = editedField;
    if (!field || field->_text.empty()) return;
    std::string text = field->_text + surplus;
    while (text.size() > 1 && !startsCharacter(text.back())) text.pop_back();  // a character may have several bytes
    text.pop_back();
    field->changeText(text);
}

void TextField::pressReturn() {
    RefPtr<TextField> field = editedField;
    if (!field) return;
    type(std::string(composed));  // the player has seen it in the field; a copy, since type() clears it
    field->endEditing();
    notify(field->onReturn, field);
}

void TextField::noticeTouch(Vec2 world) {
    if (editedField && !editedField->contains(world)) pressReturn();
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
