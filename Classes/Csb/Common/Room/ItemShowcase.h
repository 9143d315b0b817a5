#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"
#include "engine/draw/Sprite.h"

// Shows a room item in a popup's window. A wallpaper fills the frame "clipping_2"; furniture with its visitors, or a
// poster, goes into the frame "clipping".
void showItem(engine::Node* window, const MakeOverItemDTO& item,
              RMGimmickSample::Visitors visitors = RMGimmickSample::Visitors::Best,
              GimmickCharaShaderType shader = GimmickCharaShaderType::None,
              RMGimmickSample::Gravity gravity = RMGimmickSample::Gravity::Bottom);
// A poster as one looks at it, so much higher than on the wall. Null without a picture.
engine::Sprite* makePoster(const PosterEntity& poster, float height);
// Fills in the item's name, description and rarity.
void describeItem(engine::Node* popup, engine::Node* window, const MakeOverItemDTO& item);
