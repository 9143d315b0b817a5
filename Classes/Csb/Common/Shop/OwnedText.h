#pragma once
#include "Service/Shop/Goods.h"
#include "engine/ui/Text.h"

// Shows how many the player owns, and updates the text whenever that changes.
void showOwnedCount(engine::Text* text, const Goods& goods);
