#pragma once
#include "engine/ui/Text.h"

// Sets a text of one line. Where it would be wider than `maxWidth`, its letters become narrower.
void setFittedText(engine::Text* text, const std::string& line, float maxWidth);

// Sets a text of any length in a popup whose window grows with it. A text that is too high for the screen can be
// scrolled: a list then takes its place and name, and contains it. Returns what stands there now, the text or the list.
engine::Widget* setLongText(engine::Text* text, const std::string& content);
