#pragma once
#include "engine/scene/Node.h"

namespace PWUtils::Util {

inline constexpr engine::Color lockedGrey{152, 136, 153};

// For all that `node` contains, but not its own picture. `knockout`: only the outline is visible.
void applyOutlineShaderToChildren(engine::Node* node, engine::Color color, float radius, bool knockout);
void applyGrayShaderToChildren(engine::Node* node, engine::Color color = lockedGrey);

}  // namespace PWUtils::Util
