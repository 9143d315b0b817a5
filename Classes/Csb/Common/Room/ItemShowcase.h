#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Element/Room/RMGimmickSample.h"
#include "engine/draw/Sprite.h"

// Shows a room item in the window of a popup, in one of two frames there: a wallpaper in "clipping_2"; a poster, or
// furniture with its visitors, in "clipping".
void showItem(engine::Node* window, const MakeOverItemDTO& item,
              RMGimmickSample::Visitors visitors = RMGimmickSample::Visitors::Best,
              GimmickCharaShaderType shader = GimmickCharaShaderType::None,
              RMGimmickSample::Gravity gravity = RMGimmickSample::Gravity::Bottom);
// A poster of that height, from its large picture if there is one. Null when it has no picture at all.
engine::Sprite* makePoster(const PosterEntity& poster, float height);
// Fills in the item's name, description and rarity.
void describeItem(engine::Node* popup, engine::Node* window, const MakeOverItemDTO& item);
