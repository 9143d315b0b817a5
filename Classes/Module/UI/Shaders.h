#pragma once
#include "engine/scene/Node.h"

namespace PWUtils::Util {

inline constexpr engine::Color lockedGrey{152, 136, 153};

// Draws everything below the node, but not the node itself, with an outline or in grey.
void applyOutlineShaderToChildren(engine::Node* node, engine::Color color, float radius, bool knockout);
void applyGrayShaderToChildren(engine::Node* node, engine::Color color = lockedGrey);

}  // namespace PWUtils::Util
