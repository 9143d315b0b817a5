#pragma once
#include "engine/ui/Text.h"
#include <cstdint>

// Shows an amount that changes while the player looks at it, such as money: the text counts from the number that it
// shows up or down to the new one. A text that is not on the screen yet, or shows no number, changes at once. An amount
// below 0 is unknown, and shown as "---". The letters are condensed where the text would be wider than `maxWidth`.
void showAmount(engine::Text* text, std::int64_t amount, float maxWidth);
void showPlainAmount(engine::Text* text, std::int64_t amount);  // without commas, and never condensed
