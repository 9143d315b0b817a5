#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"
#include "engine/draw/Sprite.h"

// Shows a room item in a popup's window. The window has two frames: "clipping_2" for a wallpaper, and "clipping" for a
// poster or for furniture with its visitors.
void showItem(engine::Node* window, const MakeOverItemDTO& item,
              RMGimmickSample::Visitors visitors = RMGimmickSample::Visitors::Chosen,
              GimmickCharaShaderType shader = GimmickCharaShaderType::None,
              RMGimmickSample::Gravity gravity = RMGimmickSample::Gravity::Bottom);
// Returns a sprite of this height with the poster's large picture or, if the phone lacks it, the usual picture. Returns
// null if both are missing.
engine::Sprite* makePoster(const PosterEntity& poster, float height);
// Writes the item's name and description into the popup's window, and shows the item's rarity there.
void describeItem(engine::Node* popup, engine::Node* window, const MakeOverItemDTO& item);
