#pragma once
#include "Service/Shop/Goods.h"
#include "engine/ui/Text.h"

// Writes how many of these goods the player owns, now and after each change, until the text leaves the screen.
void showOwned(engine::Text* text, const Goods& goods);
