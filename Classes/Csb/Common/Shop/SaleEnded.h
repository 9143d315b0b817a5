#pragma once
#include "engine/scene/Node.h"

// For an offer that has ended while it was on the screen.
void showSaleEnded(engine::Node* opener, std::function<void()> onClosed = {});
