#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"

// Shows a thing for rooms in the window of a popup: a wallpaper fills its frame "clipping_2"; furniture with its
// visitors, and a poster, stand in the frame "clipping".
void showItem(engine::Node* window, const MakeOverItemDTO& item,
              RMGimmickSample::Visitors visitors = RMGimmickSample::Visitors::Best,
              GimmickCharaShaderType shader = GimmickCharaShaderType::None,
              RMGimmickSample::Gravity gravity = RMGimmickSample::Gravity::Bottom);
// Writes what it is called and what is said of it, and marks how rare it is.
void describeItem(engine::Node* popup, engine::Node* window, const MakeOverItemDTO& item);
