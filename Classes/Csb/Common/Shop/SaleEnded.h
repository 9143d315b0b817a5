#pragma once
#include "engine/scene/Node.h"

// Tells the player that what was chosen is no longer for sale: it ended while its offer was on the screen.
void tellSaleEnded(engine::Node* opener, std::function<void()> read = {});
