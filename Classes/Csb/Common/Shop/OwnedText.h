#pragma once
#include "Service/Shop/Goods.h"
#include "engine/ui/Text.h"

// Also updates the text whenever the number changes.
void showOwnedCount(engine::Text* text, const Goods& goods);
