#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "engine/scene/Node.h"

// Opens a popup that asks whether to sell one copy of the item. When the server has given the player the coins for it,
// `sold` is called, and then GameEvent::updateCoinCount is sent.
void askToSell(engine::Node* scene, const MakeOverItemDTO& item, std::function<void()> sold = {});
