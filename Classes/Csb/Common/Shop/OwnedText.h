#pragma once
#include "Service/Shop/Goods.h"
#include "engine/ui/Text.h"

// Updates the text whenever the count changes.
void showOwnedCount(engine::Text* text, const Goods& goods);
