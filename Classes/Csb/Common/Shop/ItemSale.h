#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "engine/scene/Node.h"

// Asks, in a popup over the scene, whether to sell one copy of the item. `sold` is called when the server has paid, and
// GameEvent::updateCoinCount follows.
void askToSell(engine::Node* scene, const MakeOverItemDTO& item, std::function<void()> sold = {});
