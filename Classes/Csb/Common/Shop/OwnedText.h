#pragma once
#include "Service/Shop/Goods.h"
#include "engine/ui/Text.h"

// Also whenever the number changes.
void showOwnedCount(engine::Text* text, const Goods& goods);
