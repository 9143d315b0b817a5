#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "engine/scene/Node.h"

// Asks in front of the scene whether to sell one of these things for what it earns. When the server has paid, `sold`
// gets the thing with what the player still has of it.
void askToSell(engine::Node* scene, const MakeOverItemDTO& item, std::function<void(const MakeOverItemDTO& left)> sold);
