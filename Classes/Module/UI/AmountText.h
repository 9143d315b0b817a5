#pragma once
#include "engine/ui/Text.h"
#include <cstdint>

// The text counts up or down from the number that it shows, if it is on the screen already. Below 0: unknown, shown as
// "---". If the text would be wider than `maxWidth`, its letters become narrower.
void showAmount(engine::Text* text, std::int64_t amount, float maxWidth);
// Without commas.
void showPlainAmount(engine::Text* text, std::int64_t amount);
