#pragma once
#include "engine/scene/Node.h"

// Tells the player that the chosen offer has ended while it was on the screen.
void showSaleEnded(engine::Node* opener, std::function<void()> onClosed = {});
