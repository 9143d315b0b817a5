#pragma once
#include "engine/scene/Node.h"

namespace PWUtils::Util {

inline constexpr engine::Color lockedGrey{152, 136, 153};

// From now on, all descendants of `node`, but not `node` itself, are drawn with an outline or in grey. `knockout` draws
// only the outline.
void applyOutlineShaderToChildren(engine::Node* node, engine::Color color, float radius, bool knockout);
void applyGrayShaderToChildren(engine::Node* node, engine::Color color = lockedGrey);

}  // namespace PWUtils::Util
