#pragma once
#include "engine/ui/Text.h"
#include <cstdint>

// Shows an amount that changes while the player looks at it, such as money: the text counts up or down from the number
// that it shows to the new one. If the text is not on the screen yet, or shows no number, it changes at once. An amount
// below 0 is unknown, and shown as "---". Where the text would be wider than `maxWidth`, its letters become narrower.
void showAmount(engine::Text* text, std::int64_t amount, float maxWidth);
void showPlainAmount(engine::Text* text, std::int64_t amount);  // without commas, and in letters of the usual width
