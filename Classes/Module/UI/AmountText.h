#pragma once
#include "engine/ui/Text.h"
#include <cstdint>

// The text counts up or down from the number that it shows now to `amount`. If it is not on the screen yet, or shows no
// number, it changes at once. Below 0: the amount is unknown, and is shown as "---". If the text would be wider than
// `maxWidth`, its letters become narrower.
void showAmount(engine::Text* text, std::int64_t amount, float maxWidth);
// Without commas, and never with narrower letters.
void showPlainAmount(engine::Text* text, std::int64_t amount);
