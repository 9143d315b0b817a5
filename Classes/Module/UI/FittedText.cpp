#include "Module/UI/FittedText.h"
#include "engine/ui/ListView.h"
#include <algorithm>

using namespace engine;

void setFittedText(Text* text, const std::string& line, float room) {
    text->setText(line);
    text->setScale(std::min(1.f, room / std::max(text->size().width, 1.f)), text->scaleY());
}

Widget* setLongText(Text* text, const std::string& words) {
    constexpr float room = 810, roomForBar = 24;
    text->setArea({text->size().width, 0});
    text->setText(words);
    const Rect place = text->boundingBox();
    if (place.height <= room) return text;

    auto* list = make<ListView>();
    list->setName(text->name());
    list->setCascading(true);
    list->setSize({place.width + roomForBar, room});
    list->setPosition({place.x, place.y + place.height - room});
    Color bar = text->textColor();
    bar.a = 100;
    list->setScrollBar(bar);
    text->parent()->addChild(list);
    const RefPtr<Text> moved = text;
    text->removeFromParent();
    list->append(text);
    return list;
}
