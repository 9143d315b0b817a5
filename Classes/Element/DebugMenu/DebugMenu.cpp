#include "Element/DebugMenu/DebugMenu.h"
#include "engine/scene/Action.h"
#include "engine/ui/TextField.h"

using namespace engine;

namespace {

constexpr float margin = 10, headerHeight = 150;

struct Gradient {
    Color from, to;
};
constexpr Gradient gradients[] = {
    {{70, 70, 70}, {40, 40, 40}},        // Background
    {{160, 160, 160}, {140, 140, 140}},  // Header
    {{100, 100, 100}, {80, 80, 80}},     // ListItem
    {{255, 255, 255}, {250, 250, 250}},  // Popup
    {{70, 70, 70}, {70, 70, 70}},        // PopupButton
};

}  // namespace

void DebugMenu::paint(Panel* panel, ColorType type) {
    const Gradient& gradient = gradients[static_cast<int>(type)];
    const Vec2 direction = type == ColorType::Background ? Vec2{0, -0.5f} : Vec2{4, -4};
    panel->setGradient(gradient.from, gradient.to, direction);
}

bool DebugMenu::init() {
    initBG();
    initHeader();
    initPageView();
    return true;
}

void DebugMenu::initBG() {
    auto* back = make<Panel>();
    back->setSize(size());
    back->setTouchEnabled(true);
    paint(back, ColorType::Background);
    addChild(back);
}

void DebugMenu::initHeader() {
    _header = make<Panel>();
    _header->setName("header");
    _header->setSize({size().width - margin, headerHeight});
    _header->setAnchor({0.5f, 1});
    _header->setPosition({size().width / 2, size().height - margin});
    paint(_header, ColorType::Header);
    _header->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended && onTapClose) onTapClose();
    });
    auto* close = make<Text>("Close", 36.f);
    close->setOutline({0, 0, 0}, 5);
    close->setPosition({_header->size().width / 2, headerHeight / 2});
    _header->addChild(close);
    addChild(_header, 2);
}

void DebugMenu::setHeaderCaption(const std::string& text, Color color) {
    auto* caption = make<Text>(text, 30.f, color);
    caption->setName("caption");
    caption->setAnchor({0.5f, 0});
    caption->setPosition({_header->size().width / 2, margin});
    _header->addChild(caption);
}

void DebugMenu::initPageView() {
    _pages = make<PageView>();
    _pages->setName("pages");
    _pages->setSize({size().width - margin, size().height - headerHeight - 2 * margin});
    _pages->setPosition({margin / 2, 0});
    addChild(_pages, 1);
}

DebugPage* DebugMenu::addListPage() {
    // After a swipe back, the new page replaces those further right.
    while (_pages->count() - 1 > _pages->currentPage()) _pages->removeItem(_pages->count() - 1);

    auto* page = make<DebugPage>(this);
    page->setName("listView");
    page->setSize(_pages->size());
    page->setSpacing(margin);
    _pages->append(page);
    _pages->arrange();
    _pages->scrollToPage(_pages->count() - 1);
    return page;
}

Panel* DebugMenu::addLayer(const std::string& name, Color color) {
    auto* layer = make<Panel>();
    layer->setName(name);
    layer->setSize(size());
    layer->setBackground(color);
    layer->setTouchEnabled(true);  // keeps touches from the menu below
    constexpr int inFrontOfHeader = 3;
    addChild(layer, inFrontOfHeader);
    return layer;
}

static void onPopupFolded(Panel* layer, const DebugMenu::Action& action) {
    // `action` would be destroyed with the layer.
    RefPtr<Panel> alive(layer);
    layer->removeFromParent();
    if (action) action();
}

static void closePopup(Panel* layer, Panel* popup, const DebugMenu::Action& action) {
    constexpr float secondsToFold = 0.1f;
    popup->run(sequence({scaleTo(secondsToFold, 1, 0), call([=] { onPopupFolded(layer, action); })}));
}

static Panel* createPopupButton(const std::string& title, Size size, const DebugMenu::Action& onTap) {
    auto* button = make<Panel>();
    button->setName(title);
    button->setSize(size);
    DebugMenu::paint(button, DebugMenu::ColorType::PopupButton);
    auto* label = make<Text>(title, 40.f);
    label->setPosition({size.width / 2, size.height / 2});
    button->addChild(label);
    button->setTouchFunction([onTap](Widget* touched, TouchPhase phase) {
        constexpr int pressedOpacity = 100, opaque = 255;
        const bool isPressed = phase == TouchPhase::Began || phase == TouchPhase::Moved;
        touched->setOpacity(isPressed ? pressedOpacity : opaque);
        if (phase == TouchPhase::Ended) onTap();
    });
    return button;
}

static constexpr float popupButtonHeight = 100;
static constexpr float popupInset = 20;

// Leaves room for a row of buttons.
static Panel* createPopupPanel(const std::string& message, float width) {
    constexpr int translucent = 240;
    constexpr Color darkGrey(70, 70, 70);
    auto* text = make<Text>(message, 28.f, darkGrey);
    text->setBoxSize({width - margin, 0});
    text->setAlignment(AlignX::Center);
    text->setAnchor({0.5f, 1});
    const float height = popupButtonHeight + text->size().height + 3 * popupInset;
    text->setPosition({width / 2, height - popupInset});

    auto* panel = make<Panel>();
    panel->setSize({width, height});
    panel->setAnchor({0.5f, 0.5f});
    DebugMenu::paint(panel, DebugMenu::ColorType::Popup);
    panel->setOpacity(translucent);
    panel->addChild(text);
    return panel;
}

void DebugMenu::showPopup(const std::string& message, const std::string& left, const std::string& right, Action onLeft,
                          Action onRight) {
    constexpr Color invisible{0, 0, 0, 0};
    const float width = _pages->size().width - popupInset;
    Panel* layer = addLayer("popup", invisible);
    Panel* panel = createPopupPanel(message, width);
    panel->setPosition({size().width / 2, size().height / 2});
    layer->addChild(panel);

    const Size buttonSize{(width - 3 * popupInset) / 2, popupButtonHeight};
    auto addButton = [=](const std::string& title, float x, const Action& action) {
        Panel* button = createPopupButton(title, buttonSize, [=] { closePopup(layer, panel, action); });
        button->setPosition({x, popupInset});
        panel->addChild(button);
    };
    addButton(left, popupInset, onLeft);
    addButton(right, popupInset + buttonSize.width + popupInset, onRight);

    constexpr float secondsToUnfold = 0.1f;
    panel->setScale(1, 0);
    panel->run(scaleTo(secondsToUnfold, 1, 1));
}

void DebugMenu::showEditBox(std::function<void(const std::string&)> done) {
    constexpr Color blue{0, 0, 255, 100}, grey{200, 200, 200}, pink{231, 66, 145}, darkened{0, 0, 0, 200};
    auto* field = make<TextField>();
    field->setSize({size().width - 2 * margin, 100});
    field->setName("editbox");
    field->setAnchor({0.5f, 0});
    field->setPosition({size().width / 2, size().height / 2});
    field->setBackground(blue);
    field->setPlaceholder("ここにIDを入力してください", grey);
    field->setFontSize(36);
    field->setKeyboard(TextField::Keyboard::Url);
    field->setTextColor(pink);
    field->onEditingEnded = [done = std::move(done)](TextField* entry) { done(entry->text()); };
    Panel* layer = addLayer("editbox_popup", darkened);  // stays until hideEditBox()
    layer->addChild(field);
}
