#pragma once
#include "DataModel/MakeOverItemDTO.h"
#include "engine/scene/Node.h"

// Shows a thing for rooms in the window of a popup: a wallpaper fills its frame "clipping_2"; furniture and a poster
// stand in the frame "clipping".
void showItem(engine::Node* window, const MakeOverItemDTO& item);
