#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"
#include "engine/draw/Sprite.h"

// Shows a room item in a popup's window. The window has two frames: "clipping_2" for a wallpaper, and "clipping" for a
// poster or for furniture with its visitors.
void showItem(engine::Node* window, const MakeOverItemDTO& item,
              RMGimmickSample::Visitors visitors = RMGimmickSample::Visitors::Best,
              GimmickCharaShaderType shader = GimmickCharaShaderType::None,
              RMGimmickSample::Gravity gravity = RMGimmickSample::Gravity::Bottom);
// Returns a sprite of that height with the poster's large picture or, if there is none, its usual one. Null without
// both.
engine::Sprite* makePoster(const PosterEntity& poster, float height);
// Fills in the item's name, description and rarity.
void describeItem(engine::Node* popup, engine::Node* window, const MakeOverItemDTO& item);
