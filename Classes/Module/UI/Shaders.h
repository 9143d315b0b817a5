#pragma once
#include "engine/scene/Node.h"

namespace PWUtils::Util {

inline constexpr engine::Color lockedGrey{152, 136, 153};

// From now on, draws everything that `node` contains with an outline, or in grey. The node's own picture stays the
// same. `knockout`: draws only the outline, and leaves out what is inside.
void applyOutlineShaderToChildren(engine::Node* node, engine::Color color, float radius, bool knockout);
void applyGrayShaderToChildren(engine::Node* node, engine::Color color = lockedGrey);

}  // namespace PWUtils::Util
