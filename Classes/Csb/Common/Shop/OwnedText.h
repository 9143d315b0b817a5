#pragma once
#include "Service/Shop/Goods.h"
#include "engine/ui/Text.h"

// Shows in `text` how many of these goods the player owns, and keeps it up to date until the text leaves the screen.
void showOwned(engine::Text* text, const Goods& goods);
