#pragma once
#include "Service/Shop/Goods.h"
#include "engine/ui/Text.h"

// Writes into `text` how many of these goods the player owns, and updates the text whenever the number changes.
void showOwnedCount(engine::Text* text, const Goods& goods);
