#include "Module/UI/FittedText.h"
#include <algorithm>

void setFittedText(engine::Text* text, const std::string& line, float room) {
    text->setText(line);
    text->setScale(std::min(1.f, room / std::max(text->size().width, 1.f)), text->scaleY());
}
