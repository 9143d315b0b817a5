#pragma once
#include "engine/ui/Text.h"
#include <cstdint>

// Shows an amount that changes while the player looks at it, such as money. The text counts up or down from the number
// that it shows now to the new amount. If the text is not on the screen yet, or shows no number, the text changes at
// once. An amount below 0 means that the amount is unknown, and is shown as "---". If the text would be wider than
// `maxWidth`, its letters become narrower.
void showAmount(engine::Text* text, std::int64_t amount, float maxWidth);
// Shows the amount without commas, and never makes the letters narrower.
void showPlainAmount(engine::Text* text, std::int64_t amount);
