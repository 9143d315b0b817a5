#pragma once
#include "engine/ui/Text.h"

// Shows a text of one line. If it would be wider than `maxWidth`, its letters become narrower.
void setFittedText(engine::Text* text, const std::string& line, float maxWidth);

// Shows a text of any length in a popup, whose window can grow with it. If the text is too high for the screen, moves
// it into a new list, which the player can scroll. In the layout, the list then has the position and the name that the
// text had. Returns the list or, without a list, the text.
engine::Widget* setLongText(engine::Text* text, const std::string& content);
