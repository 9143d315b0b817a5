#pragma once
#include "engine/scene/Node.h"

namespace PWUtils::Util {

// Draws everything below the node, but not the node itself, with an outline or in grey.
void applyOutlineShaderToChildren(engine::Node* node, engine::Color color, float radius, bool knockout);
void applyGrayShaderToChildren(engine::Node* node, engine::Color color);

}  // namespace PWUtils::Util
