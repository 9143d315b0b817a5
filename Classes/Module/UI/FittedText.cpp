#include "Module/UI/FittedText.h"
#include "engine/ui/ListView.h"
#include <algorithm>

using namespace engine;

void setFittedText(Text* text, const std::string& line, float maxWidth) {
    text->setText(line);
    const float width = std::max(text->size().width, 1.f);
    text->setScale(std::min(1.f, maxWidth / width), text->scaleY());
}

// The player can then scroll through a text that is too long for the screen.
static ListView* moveIntoList(Text* text, float height) {
    constexpr float scrollBarWidth = 24;
    const Rect box = text->boundingBox();
    auto* list = make<ListView>();
    list->setName(text->name());  // for code that looks up the text in the layout
    list->setCascading(true);     // the text fades together with the popup
    list->setSize({box.width + scrollBarWidth, height});
    list->setPosition({box.x, box.y + box.height - height});  // the list has the same upper edge as the text
    Color barColor = text->textColor();
    barColor.a = 100;
    list->setScrollBar(barColor);
    text->parent()->addChild(list);

    const RefPtr<Text> alive = text;  // else the text would be deleted before the list owns it
    text->removeFromParent();
    list->append(text);
    return list;
}

// For messages and news of any length: the player can scroll the long ones.
Widget* setLongText(Text* text, const std::string& content) {
    constexpr float maxHeight = 810;
    constexpr float unlimited = 0;  // the text becomes as high as its lines
    text->setBoxSize({text->size().width, unlimited});
    text->setText(content);
    const bool fits = text->boundingBox().height <= maxHeight;
    if (fits) return text;
    return moveIntoList(text, maxHeight);  // the list, which now has the text's place in the layout
}
