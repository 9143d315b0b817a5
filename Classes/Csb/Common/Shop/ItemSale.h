#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "engine/scene/Node.h"

// Offers to sell one copy. When the server has given the player the coins for it, calls `sold`, and then sends
// GameEvent::updateCoinCount.
void askToSell(engine::Node* scene, const MakeOverItemDTO& item, std::function<void()> sold = {});
