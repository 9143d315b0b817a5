#pragma once
#include "engine/scene/Node.h"

namespace PWUtils::Util {

inline constexpr engine::Color lockedGrey{152, 136, 153};

// Draws all that `node` contains with an outline, or in grey, from now on. Does not change `node` itself. `knockout`:
// draws only the outline, and leaves out what is in it.
void applyOutlineShaderToChildren(engine::Node* node, engine::Color color, float radius, bool knockout);
void applyGrayShaderToChildren(engine::Node* node, engine::Color color = lockedGrey);

}  // namespace PWUtils::Util
