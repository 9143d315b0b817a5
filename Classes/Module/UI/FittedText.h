#pragma once
#include "engine/ui/Text.h"

// If the line would be wider than `maxWidth`, its letters become narrower.
void setFittedText(engine::Text* text, const std::string& line, float maxWidth);

// If the text is too high for the screen, a scrolling list takes its place and name in the layout. Returns the list, or
// else the text.
engine::Widget* setLongText(engine::Text* text, const std::string& content);
