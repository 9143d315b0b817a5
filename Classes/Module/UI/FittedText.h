#pragma once
#include "engine/ui/Text.h"

// Shows a text of one line. If it would be wider than `maxWidth`, its letters become narrower.
void setFittedText(engine::Text* text, const std::string& line, float maxWidth);

// Shows a text of any length in a popup, whose window can grow with it. If the text is too high for the screen, the
// player can scroll it: a list then takes its place and its name, and contains the text. Returns the text or the list.
engine::Widget* setLongText(engine::Text* text, const std::string& content);
