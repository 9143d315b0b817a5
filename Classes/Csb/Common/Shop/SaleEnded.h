#pragma once
#include "engine/scene/Node.h"

// Tells the player that the chosen offer has ended while it was on the screen. `onClosed` is called when the player has
// closed the message.
void showSaleEnded(engine::Node* opener, std::function<void()> onClosed = {});
