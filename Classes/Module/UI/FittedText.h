#pragma once
#include "engine/ui/Text.h"

// Sets the text to `line`, and condenses its letters where it would be wider than `maxWidth`.
void setFittedText(engine::Text* text, const std::string& line, float maxWidth);

// Sets a text of any length in a popup whose window grows with it. When it is too high for the screen, it can be
// scrolled: a list then takes the text's position and name, and contains it. Returns the list, or else the text.
engine::Widget* setLongText(engine::Text* text, const std::string& content);
