#pragma once
#include "engine/ui/Text.h"

// Writes a line that may get long, such as a number: what is wider than its room is set narrower.
void setFittedText(engine::Text* text, const std::string& line, float room);
