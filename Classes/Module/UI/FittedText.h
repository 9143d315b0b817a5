#pragma once
#include "engine/ui/Text.h"

// Writes a line that may get long, such as a number: what is wider than its room is set narrower.
void setFittedText(engine::Text* text, const std::string& line, float room);

// Writes any number of words into the text of a popup whose window grows with them. More than the screen has room for
// scroll: a list then takes the text's place and its name. Returns what now stands there.
engine::Widget* setLongText(engine::Text* text, const std::string& words);
