#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"
#include "engine/draw/Sprite.h"

// The last three parameters are for furniture: who visits it in this preview, whether these visitors are grey, and
// where in the frame it stands.
void showItem(engine::Node* window, const MakeOverItemDTO& item,
              RMGimmickSample::Visitors visitors = RMGimmickSample::Visitors::Chosen,
              GimmickCharaShaderType shader = GimmickCharaShaderType::None,
              RMGimmickSample::Gravity gravity = RMGimmickSample::Gravity::Bottom);
// With the poster's large picture or, if the phone lacks it, the usual one. Null if both are missing.
engine::Sprite* makePoster(const PosterEntity& poster, float height);
void describeItem(engine::Node* popup, engine::Node* window, const MakeOverItemDTO& item);
