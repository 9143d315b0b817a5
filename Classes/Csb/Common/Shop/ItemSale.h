#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "engine/scene/Node.h"

// Asks, in a popup over the scene, whether to sell one copy of the item. When the server has paid, `sold` receives the
// item with its remaining count.
void askToSell(engine::Node* scene, const MakeOverItemDTO& item, std::function<void(const MakeOverItemDTO& left)> sold);
