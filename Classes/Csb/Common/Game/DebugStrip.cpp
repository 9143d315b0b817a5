#include "Csb/Common/Game/DebugStrip.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/View.h"

using namespace engine;

static Text* addTextButton(Node* parent, const std::string& title, Vec2 position, std::function<void()> tapped) {
    auto* text = make<Text>(title, 32.f);
    text->setPosition(position);
    text->setTouchFunction([tapped = std::move(tapped)](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended && tapped) tapped();
    });
    parent->addChild(text, 0, title);
    return text;
}

bool DebugStrip::init() {
    constexpr Color shade{0, 0, 0, 136};
    constexpr Size boxSize{120, 60};
    addChild(make<ColorLayer>(shade, Size{viewSize().width, _height}));
    // The box stands on the strip's upper edge, and so stays visible when the strip is closed.
    auto* box = make<ColorLayer>(shade, boxSize);
    box->setPosition({viewSize().width - boxSize.width, _height});
    addChild(box);
    setY(-_height);  // closed at first
    auto openOrClose = [this] {
        const bool isClosed = position().y < 0;
        setY(isClosed ? 0 : -_height);
    };
    addTextButton(box, "開閉", {boxSize.width / 2, boxSize.height / 2}, openOrClose);  // "open/close"
    return true;
}

Text* DebugStrip::addEntry(const std::string& title, Column column, float y, std::function<void()> tapped) {
    const float x = viewSize().width * (column == Left ? 0.25f : 0.75f);
    return addTextButton(this, title, {x, y}, std::move(tapped));
}
