#include "Module/UI/FittedText.h"
#include "engine/ui/ListView.h"
#include <algorithm>

using namespace engine;

void setFittedText(Text* text, const std::string& line, float maxWidth) {
    text->setText(line);
    const float width = std::max(text->size().width, 1.f);  // not 0, by which the next line divides
    text->setScale(std::min(1.f, maxWidth / width), text->scaleY());
}

// Puts a list of that height in the text's place, and moves the text into the list, where the player can scroll it.
static ListView* moveIntoList(Text* text, float height) {
    constexpr float scrollBarWidth = 24;
    const Rect box = text->boundingBox();
    auto* list = make<ListView>();
    list->setName(text->name());
    list->setCascading(true);
    list->setSize({box.width + scrollBarWidth, height});
    list->setPosition({box.x, box.y + box.height - height});  // with the same upper edge
    Color barColor = text->textColor();
    barColor.a = 100;
    list->setScrollBar(barColor);
    text->parent()->addChild(list);

    const RefPtr<Text> alive = text;  // else the text would be deleted before the list owns it
    text->removeFromParent();
    list->append(text);
    return list;
}

// Sets a text of any length. If it is too high for the screen, moves it into a list that can be scrolled.
Widget* setLongText(Text* text, const std::string& content) {
    constexpr float maxHeight = 810;
    constexpr float asHighAsLines = 0;
    text->setArea({text->size().width, asHighAsLines});
    text->setText(content);
    const bool fits = text->boundingBox().height <= maxHeight;
    if (fits) return text;
    return moveIntoList(text, maxHeight);
}
