#include "Module/UI/FittedText.h"
#include "engine/ui/ListView.h"
#include <algorithm>

using namespace engine;

void setFittedText(Text* text, const std::string& line, float maxWidth) {
    text->setText(line);
    const float width = std::max(text->size().width, 1.f);
    text->setScale(std::min(1.f, maxWidth / width), text->scaleY());
}

Widget* setLongText(Text* text, const std::string& content) {
    constexpr float maxHeight = 810, scrollBarWidth = 24;
    text->setArea({text->size().width, 0});  // as high as its lines
    text->setText(content);
    const Rect box = text->boundingBox();
    if (box.height <= maxHeight) return text;

    auto* list = make<ListView>();
    list->setName(text->name());
    list->setCascading(true);
    list->setSize({box.width + scrollBarWidth, maxHeight});
    list->setPosition({box.x, box.y + box.height - maxHeight});  // with the same upper edge
    Color barColor = text->textColor();
    barColor.a = 100;
    list->setScrollBar(barColor);
    text->parent()->addChild(list);

    const RefPtr<Text> alive = text;  // until the list owns it
    text->removeFromParent();
    list->append(text);
    return list;
}
