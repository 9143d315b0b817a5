#include "engine/ui/TextField.h"
#include "engine/draw/View.h"
#include "engine/scene/Action.h"
#include <SDL.h>
#include <algorithm>

namespace engine {

namespace {

TextField* edited = nullptr;  // the one field that is being edited
// Both show underlined at the field's end: what was typed beyond the limit, and the input method's unfinished text. A
// phone's keyboard deletes all letters of a word before it types the word's characters, also the surplus ones.
std::string surplus, composed;

bool isVisibleAscii(char byte) { return byte > ' ' && byte <= '~'; }
bool startsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

float widthOf(const std::string& line, TextStyle style) {
    style.area = {};
    return layOut(line, style).size.width;
}

// Call setCaretPlace() before: a phone scrolls that place out from under the keyboard.
void showKeyboard() {
    const bool wouldInterrupt = SDL_IsTextInputActive() && !composed.empty();
    if (SDL_WasInit(SDL_INIT_VIDEO) && !wouldInterrupt) SDL_StartTextInput();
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

// A text that is too long is scrolled so that its end shows.
void TextField::refresh() {
    const std::string unfinished = isEditing() ? surplus + composed : "", shown = _text + unfinished;
    _label->setText(shown.empty() ? _placeholder : shown);
    _label->setTextColor(shown.empty() ? _placeholderColor : _textColor);
    constexpr float border = 4, caretWidth = 2;
    float line = lineHeightOf(_label->style());
    bool wraps = size().height >= 3 * line;
    _label->setArea({wraps ? size().width - 2 * border - caretWidth : 0, 0});
    float height = _label->size().height;
    Vec2 end;  // where the text ends, from its upper left corner
    if (!shown.empty()) end = {widthOf(layOut(shown, _label->style()).lines.back(), _label->style()), line - height};
    float left = std::min(border, size().width - border - caretWidth - end.x);
    float top = wraps ? std::max(size().height - border, height + border) : (size().height + line) / 2;
    _label->setPosition({left, top});
    _caret->setPosition(_label->position() + end - Vec2{0, line / 2});
    _caret->setSize({caretWidth, _label->style().size});
    _caret->setBackground(_textColor);
    _caret->setVisible(isEditing());
    if (!isEditing()) return _underline->setVisible(false);

    float underlined = std::min(end.x, widthOf(unfinished, _label->style()));
    _underline->setPosition(_caret->position() - Vec2{underlined, line / 2});
    _underline->setSize({underlined, caretWidth});
    _underline->setBackground(_textColor);
    _underline->setVisible(!unfinished.empty());
    setCaretPlace(_caret->toWorld().apply(Rect{0, 0, caretWidth, _caret->size().height}));
}

// ---- Editing ----

bool TextField::isEditing() const { return edited == this; }

void TextField::beginEditing() {
    if (edited == this) return showKeyboard();  // the player may have put it away
    pressReturn();                              // finishes the field that was being edited
    edited = this;
    refresh();
    showKeyboard();
    auto show = [this](bool shown) { return call([this, shown] { _caret->setVisible(shown); }); };
    _caret->run(repeatForever(sequence({delay(0.5f), show(false), delay(0.5f), show(true)})));
    notify(onBegan, this);
}

void TextField::endEditing() {
    if (edited != this) return;
    edited = nullptr;
    surplus.clear();
    composed.clear();
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
    _caret->stopAllActions();
    refresh();
}

// Takes as much of the text as the limit allows.
void TextField::change(const std::string& text) {
    const std::size_t end = _maxLength > 0 ? endOfLetters(text, _maxLength) : text.size();
    surplus = text.substr(end);
    const std::string before = std::exchange(_text, text.substr(0, end));
    refresh();
    if (_text != before) notify(onChanged, this);
}

void TextField::type(const std::string& text) {
    RefPtr<TextField> field = edited;
    if (!field) return;
    composed.clear();
    std::size_t end = text.find('\n');
    std::string typed = field->_text + surplus;
    for (char byte : text.substr(0, end))
        if (field->_keyboard != Keyboard::Url || isVisibleAscii(byte)) typed += byte;
    field->change(typed);
    if (end != text.npos) pressReturn();
}

void TextField::compose(const std::string& text) {
    if (!edited || text == composed) return;
    composed = text;
    edited->refresh();
}

void TextField::backspace() {
    RefPtr<TextField> field = edited;
    if (!field || field->_text.empty()) return;
    std::string text = field->_text + surplus;
    while (text.size() > 1 && !startsCharacter(text.back())) text.pop_back();
    text.pop_back();
    field->change(text);
}

void TextField::pressReturn() {
    RefPtr<TextField> field = edited;
    if (!field) return;
    type(std::string(composed));  // the player saw it in the field
    field->endEditing();
    notify(field->onReturn, field);
}

void TextField::noticeTouch(Vec2 world) {
    if (edited && !edited->contains(world)) pressReturn();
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
