#pragma once
#include "engine/ui/Text.h"
#include <cstdint>

// Writes an amount that changes before the player's eyes, such as money: the number runs to it from the one that the
// text shows. A text that is not on the screen yet, or shows no number, gets the amount at once. An amount below 0 is
// unknown, and written as "---". What is wider than `room` is set narrower.
void showAmount(engine::Text* text, std::int64_t amount, float room);
void showPlainAmount(engine::Text* text, std::int64_t amount);  // without commas, and as wide as it gets
